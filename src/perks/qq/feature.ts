/*
 * Registers the QQ reward windows and the ways to reach them: calls made for the host, an opened
 * link, the end of the beginners' guide, and pop-ups. Three of the pop-ups offer a request to the
 * player, while the fourth pays a reward that is already owed. Whether it is owed is read from the
 * player's data through the collection controller.
 */
import { linkOpened } from '../../activities/deep-links/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { startHooks } from '../../core/ports';
import { rewardWindowsForHost } from '../../platform/host-rewards';
import type { PlatformBase } from '../../platform/platform-base';
import { PlatformManager } from '../../platform/platform-manager';
import {
  QqCollectionViewController,
  type QqRequestViewController,
  QqShareViewController,
  QqSignsViewController,
  QqSubscribeViewController,
} from './qq-view-controllers';

const collection = () => Entry.require(QqCollectionViewController);
/**
 * The module is imported only when this function is called, and the four views share it.
 */
const views = () => import('./qq-views');

/**
 * Builds a pop-up that offers a window at most once per run. The flag is a field of the controller
 * and not part of the player's data, so a restart clears it. With 5 minutesOnline, the offer can
 * become due when onlineTime reaches 300.
 */
const createOncePerRunPopup = (
  type: new () => QqRequestViewController,
  isOffered: (platform: PlatformBase) => boolean,
) =>
  new ShowViewTask(type, {
    urgency: 'news',
    isDue: (offer) =>
      !offer.hadShow && offer.isOnlineTimeEnough() && isOffered(PlatformManager.instance.platform),
    onShown(offer) {
      offer.hadShow = true;
    },
  });

export const qqPerksFeature = defineFeature({
  screens: {
    controllers: [
      QqCollectionViewController,
      QqSignsViewController,
      QqSubscribeViewController,
      QqShareViewController,
    ],
    views: {
      QqCollectionView: views,
      QqSignsView: views,
      QqSubscribeView: views,
      QqShareView: views,
    },
    install(scope) {
      scope.provide(rewardWindowsForHost, {
        showCollectionReward: () => collection().showView(),
        showSignsReward: () => Entry.require(QqSignsViewController).showView(),
        showSubscribeReward: () => Entry.require(QqSubscribeViewController).showView(),
        showShareReward: () => Entry.require(QqShareViewController).showView(),
        cancelShareReward: () => Entry.require(QqShareViewController).cancelShareReward(),
      });
      scope.add(linkOpened, ({ scene }) => collection().checkCanGetReward(scene));
      // This call needs no test of its own: if nothing is owed, it only requests the pop-up, whose
      // predicate then gives false.
      scope.add(startHooks.afterRookieGuideEnd, () => collection().checkGetAddReward());
      scope.provide(popups, {
        QqShortcutRewardTask: {
          urgency: 'owed',
          opensForBeginners: true,
          // Owed means that addToDesk is set and getAddReward isn't. Paying sets both, so the
          // pop-up isn't due again.
          predicate: () => collection().isRewardOwed,
          async execute(onSeen) {
            onSeen();
            // Pays without opening the collection window first. If the reward has been taken in
            // the meantime, this does nothing.
            collection().grantRewardOnceAndClose();
          },
        },
        QqCollectionViewTask: createOncePerRunPopup(
          QqCollectionViewController,
          (platform) => platform.checkCanGetShortcutReward() && platform.checkCanAddShortcut(),
        ),
        QqSignsViewTask: createOncePerRunPopup(QqSignsViewController, (platform) =>
          platform.enableAddSigns(),
        ),
        QqSubscribeViewTask: createOncePerRunPopup(QqSubscribeViewController, (platform) =>
          platform.otherEnableSubscribe(),
        ),
      });
    },
  },
});
