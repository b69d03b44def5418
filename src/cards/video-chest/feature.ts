/*
 * Puts the daily card box offer into the game as a feature: one window, whose view module is
 * imported on demand, and one entrance button. Installing it hands the button to the entrance
 * port, and a tap there opens the window through its controller.
 */
import { featureButtons } from '../../activities/entrances/ports';
import { AudioPath } from '../../core/audio-path';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { BaseViewController } from '../../ui';
import { CardController } from '../model/card-controller';
import type { VideoChestView } from './video-chest-view';

@registered('VideoChestViewController')
export class VideoChestViewController extends BaseViewController<VideoChestView> {
  override readonly sounds = [AudioPath.CHEST_APPEAR];
}

/** Offers a few card boxes a day in the album. */
export const videoChestFeature = defineFeature({
  screens: {
    controllers: [VideoChestViewController],
    views: { VideoChestView: () => import('./video-chest-view') },
    install(scope) {
      scope.provide(featureButtons, {
        [ClientButtonType.CARD_AD]: {
          // Evaluated at each call, so the answer follows the player's level and the state of
          // payments.
          canShow: () => CardController.instance.levelOk && SDKManager.Pay.hasPay,
          onClickHandle: () => Entry.require(VideoChestViewController).showView(undefined),
        },
      });
    },
  },
});
