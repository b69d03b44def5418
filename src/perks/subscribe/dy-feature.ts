/*
 * Connects the controller of ByteDance's notices to the port for host rewards. The window's code
 * is imported only on demand.
 */
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { rewardWindowsForHost } from '../../platform/host-rewards';
import { DySubscribeViewController } from './dy-subscribe-view-controller';

const notices = () => Entry.require(DySubscribeViewController);

export const dySubscribeFeature = defineFeature({
  screens: {
    controllers: [DySubscribeViewController],
    views: { DySubscribeView: () => import('./subscribe-views') },
    install(scope) {
      scope.provide(rewardWindowsForHost, {
        showSubscribeReward: () => notices().showView(),
        // A declined kind still counts here, because only accepted kinds leave the list.
        hasUnacceptedNotices: () => notices().getRemainKeys().length > 0,
      });
    },
  },
});
