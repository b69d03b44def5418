/*
 * Keeps the current limited-time gift up to date and makes it reachable from a button and from the
 * automatic popups. A login reply or a later answer from the server goes through `storeGift` into
 * `limitGift`, from which the button, the popup and the window read. The button has the art loaded
 * after the tap, while the popup has it loaded beforehand.
 */
import { featureButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { refreshOnNewDay } from '../../activities/refresh-on-new-day';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { startHooks } from '../../core/ports';
import { TickManager } from '../../core/tick-manager';
import { loginReplied, replyListener } from '../../platform/ports';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { limitGift } from './limit-gift';
import { LIMIT_GIFT_FOLDER, LimitGiftViewController } from './limit-gift-view-controller';

const giftWindow = () => Entry.require(LimitGiftViewController);

/**
 * Only the first gift of the list is kept; an empty list clears the current one.
 */
const storeGift = replyListener(pbMsg.NsLimitGiftData, ({ giftList }) => {
  limitGift.giftModel = giftList[0] ?? null;
});

/**
 * Asks the server for the next limited-time gift, but only after the sale of the current one has
 * ended. Returns false if the server didn't reply, so that the caller asks again.
 */
async function loadNextGift(): Promise<boolean> {
  // With no gift stored, the end time counts as 0 and the server is asked at once. With an end
  // time of 1000, a call at 999 returns true without asking, and one at 1000 asks.
  if (TickManager.timestamp < (limitGift.giftModel?.endTime ?? 0)) return true;
  const { response } = await askServer(pbMsg.EnMid.MID_NC_LIMIT_GIFT_DATA);
  if (response) storeGift(response);
  return response !== null;
}

/** The limited-time gift that the server defines. The gift packs' code counts its purchases. */
export const limitGiftFeature = defineFeature({
  install(scope) {
    scope.add(loginReplied, storeGift);
    refreshOnNewDay(scope, loadNextGift);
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
          // `triggerShowView` opens nothing unless `fetchArt` has stored the art before, so `open`
          // depends on this step.
          preload: (window) => window.fetchArt(),
          open: (window) => window.triggerShowView(),
        }),
      });
    },
  },
});
