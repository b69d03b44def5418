import { featureButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { startHooks } from '../../core/ports';
import { loginReplied, takePart } from '../../platform/ports';
import { pbMsg } from '../../protocol/messages';
import { limitGift } from './limit-gift';
import { LIMIT_GIFT_FOLDER, LimitGiftViewController } from './limit-gift-view-controller';

const giftWindow = () => Entry.require(LimitGiftViewController);

/** The limited-time gift that the server defines. Gift packs count its purchases. */
export const limitGiftFeature = defineFeature({
  install(scope) {
    scope.add(
      loginReplied,
      takePart(pbMsg.NsLimitGiftData, ({ giftList }) => {
        limitGift.giftModel = giftList[0] ?? null;
      }),
    );
    scope.defer(() => {
      limitGift.giftModel = null;
    });
  },
  screens: {
    controllers: [LimitGiftViewController],
    views: { LimitGiftView: () => import('./limit-gift-view') },
    install(scope) {
      scope.add(startHooks.preloadBundles, () => (limitGift.isOnline() ? [LIMIT_GIFT_FOLDER] : []));
      scope.provide(featureButtons, {
        [ClientButtonType.LIMIT_GIFT]: {
          canShow: () => giftWindow().canShowBtn(),
          onClickHandle: () => giftWindow().showLimintGiftView(),
          getCountDownInterval: () => limitGift.secondsLeft,
          getRemoteIconPath: () => limitGift.giftModel?.iconImg ?? '',
        },
      });
      scope.provide(popups, {
        LimitGiftViewTask: new ShowViewTask(LimitGiftViewController, {
          urgency: 'offer',
          isDue: (window) => window.canAutoPopup(),
          open: (window) => window.triggerShowView(),
        }),
      });
    },
  },
});
