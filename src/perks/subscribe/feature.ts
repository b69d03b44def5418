/*
 * Lets other features offer WeChat's notices without knowing the window. Each port passes the
 * kinds that fit its moment to `tryShowView`, which stores them and requests the popup task below.
 * The drawer passes no kinds, so its way skips the task and the daily count.
 */
import { notificationOffer } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { boardPorts } from '../../board/view/ports';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { energyDeclined } from '../../store/energy/ports';
import { drawerLinks } from '../../ui/drawer/ports';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { SubscribeIdType } from './notices-view-controller';
import { SubscribeViewController } from './subscribe-view-controller';

const { powerRemind, boxRemind, activityOpenNotice, activityCloseNotice } = SubscribeIdType;
const notices = () => Entry.require(SubscribeViewController);

export const subscribeFeature = defineFeature({
  screens: {
    controllers: [SubscribeViewController],
    views: { SubscribeView: () => import('./subscribe-views') },
    install(scope) {
      scope.provide(drawerLinks, { subscribe: { open: () => notices().tryShowView() } });
      scope.add(energyDeclined, () => notices().tryShowView([powerRemind]));
      scope.provide(boardPorts, { offerBoxReminder: () => notices().tryShowView([boxRemind]) });
      scope.provide(notificationOffer, {
        // The closing notice is part of both offers. An opening puts its own notice before it.
        show: (opening) =>
          notices().tryShowView([...(opening ? [activityOpenNotice] : []), activityCloseNotice]),
      });
      scope.provide(popups, {
        // This offer answers something that the player has just done, so it can't wait for a later
        // time.
        SubscribeViewTask: new ShowViewTask(SubscribeViewController, {
          urgency: 'owed',
          // Judges the kinds stored by the latest `tryShowView`, so they must be set before the
          // task is requested.
          isDue: (window) => window.canOffer,
          open: (window) => window.showAndCountOffer(),
        }),
      });
      scope.provide(redDots, {
        // Shows the dot only between accepting the last kind and claiming the reward.
        [RedDotType.SubscribeReward]: () =>
          notices().hasRewardLeft && notices().getRemainKeys().length === 0,
      });
    },
  },
});
