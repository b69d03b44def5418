/*
 * Ties payments to the life of a game. When the player returns to the app, a query for paid orders
 * goes through the shared request list, and the end of the rookie guide warms up the payment
 * agent. The screens part answers the payment code's questions with dialogs.
 */
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { startHooks } from '../../core/ports';
import { RequestList } from '../../core/request-list';
import { playerHooks } from '../../player/ports';
import { CommonViewController } from '../../ui';
import { PaySDKManager } from './pay-sdk-manager';
import { payWindows } from './ports';
import { formatPrice } from './price';

/** Takes payments. The store's fulfilment delivers what was bought. */
export const payFeature = defineFeature({
  install(scope) {
    const pay = PaySDKManager.instance;
    // Both objects outlive a single game, so a query that never ended would otherwise still occupy
    // the list in the next one.
    scope.defer(() => {
      pay.dropUnfinishedPayments();
      RequestList.instance.reset();
    });
    scope.add(startHooks.afterRookieGuideEnd, () => pay.warmUp());
    // The player may have paid in another app in the meantime, or the network may work again.
    scope.add(playerHooks.appReturned, () =>
      RequestList.instance.addRequest(() => pay.queryOrder()),
    );
  },
  screens: {
    install(scope) {
      scope.provide(payWindows, {
        askRetry: () => confirm('pay_offline', 'UI_cxlj'),
        confirmNewPrice: (yuan) => confirm('pay_new_price', 'pay_new_price_ok', formatPrice(yuan)),
        showMessage: async (text) => void (await confirm(text, 'ui_ok')),
      });
    },
  },
});

/**
 * Tapping the button gives true and closing gives false. A promise settles once, so a close
 * callback after the tap changes nothing. The parts fill in the text, not the button.
 */
function confirm(text: string, button: string, ...parts: readonly string[]): Promise<boolean> {
  return new Promise((resolve) => {
    Entry.require(CommonViewController).showTip(
      i18nManager.getLabel(text, parts),
      () => resolve(true),
      () => resolve(false),
      i18nManager.getLabel(button),
    );
  });
}
