import { linkOpened } from '../../activities/deep-links/ports';
import { featureButtons } from '../../activities/entrances/ports';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popups } from '../../activities/popups/ports';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { rewardWindowsForHost } from '../../platform/host-rewards';
import { PlusPowerViewController } from '../../store/energy/plus-power-view-controller';
import { VipRewardViewController } from '../../store/store-cards/vip-reward-view-controller';
import type { AnyViewController } from '../../ui';
import { defineHostButton } from '../buttons';
import { SidebarRewardViewController } from './sidebar-reward-view-controller';

const sidebar = () => Entry.require(SidebarRewardViewController);

const feedScenes = ['023040', '103040'];

/**
 * Windows that open when the player starts the game through one of its cards in the host's feed.
 * The keys are the ids of the cards.
 */
const feedCards = new Map<string, () => AnyViewController>([
  ['154', () => Entry.require(PlusPowerViewController)],
  ['155', () => Entry.require(VipRewardViewController)],
]);

/** ByteDance's apps lead players into the game by their sidebar, and by cards in their feed. */
export const sidebarFeature = defineFeature({
  screens: {
    controllers: [SidebarRewardViewController],
    views: { SidebarRewardView: () => import('./sidebar-reward-view') },
    install(scope) {
      installFeedCards(scope);
      scope.add(linkOpened, ({ scene, query: { launch_from, location } }) => {
        if (scene && launch_from && location) sidebar().setLaunchPlace(launch_from, location);
      });
      scope.provide(rewardWindowsForHost, { hasSidebarReward: () => sidebar().sidebarIsExist() });
      scope.provide(featureButtons, {
        [ClientButtonType.SIDEBAR]: defineHostButton(
          (platform) => platform.enableSidebar(),
          () => sidebar().showView(),
        ),
      });
    },
  },
});

function installFeedCards(scope: Scope): void {
  /**
   * Id of the feed card through which the player came to the game. Empty once the card's window was
   * shown.
   */
  let followed = '';
  scope.add(linkOpened, ({ scene = '', query: { card_id = '' } }) => {
    if (!feedScenes.includes(scene)) return;
    followed = feedCards.get(card_id)?.().isViewVisible ? '' : card_id;
    PopupJudge.request('FeedCardTask');
  });
  scope.provide(popups, {
    FeedCardTask: {
      urgency: 'owed',
      opensForBeginners: true,
      predicate: () => feedCards.has(followed),
      async execute(onSeen) {
        const window = feedCards.get(followed)?.();
        followed = '';
        onSeen();
        window?.showView(undefined);
        await window?.untilClosed();
      },
    },
  });
}
