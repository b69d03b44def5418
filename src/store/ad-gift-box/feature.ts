/*
 * Connects the gift boxes to the rest of the game. The rules belong to the feature itself and
 * refresh their count when `dayBegan` fires, while the window's controller and view are registered
 * under `screens`. The window has two ways in: a tap on the entrance button shows it directly,
 * whereas the popup task first checks `isDue` and then calls `tryShowView`.
 */
import { featureButtons } from '../../activities/entrances/ports';
import { isInBoard } from '../../activities/pages';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { playerHooks } from '../../player/ports';
import { AdGiftBoxController } from './ad-gift-box-controller';
import { AdGiftBoxViewController, AdGiftShowType } from './ad-gift-box-view-controller';

/**
 * Looks the controller up on each call, so loading this module needs no instance yet. The
 * callbacks below run later.
 */
const rules = () => AdGiftBoxController.instance;
const boxWindow = () => Entry.require(AdGiftBoxViewController);

/** Six gift boxes that the player opens by watching videos. */
export const adGiftBoxFeature = defineFeature({
  controllers: [AdGiftBoxController],
  install(scope) {
    scope.add(playerHooks.dayBegan, () => rules().refreshCount());
  },
  screens: {
    controllers: [AdGiftBoxViewController],
    views: { AdGiftBoxView: () => import('./ad-gift-box-view') },
    install(scope) {
      scope.provide(featureButtons, {
        [ClientButtonType.AD_GIFT]: {
          canShow: () => rules().buttonCanShow(),
          onClickHandle: () => boxWindow().showView(AdGiftShowType.SHOW),
          getCountDownInterval: () => rules().interval,
        },
      });
      scope.provide(popups, {
        AdGiftBoxTask: new ShowViewTask(AdGiftBoxViewController, {
          urgency: 'offer',
          // Opens after the player has left the board, because players who are low on energy often
          // stop playing at that moment.
          isDue: (window) => !isInBoard() && window.isAutoShowView(),
          open: (window) => window.tryShowView(),
        }),
      });
    },
  },
});
