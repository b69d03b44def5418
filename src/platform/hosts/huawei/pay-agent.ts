/*
 * Pays through Huawei's in-app purchases, and consumes purchases that the player still owns. `pay`
 * first lets `uncleared` deal with earlier purchases, then gives the inherited `orderAndCollect` a
 * callback that opens a purchase intent for the order it receives. The other overrides hand their
 * calls to the same `uncleared`, whose `list` yields purchase tokens and whose `clear` consumes
 * one.
 */
import { registered } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import type { PayFailCode, PayRequest } from '../../pay/pay-define';
import { productIdForPrice } from '../../pay/store-products';
import { ChannelPayAgent } from '../channel-pay-agent';
import { callHost } from '../host-call';
import { UnclearedOrders } from '../uncleared-orders';
import { qg } from './host';

@registered('PayHuaweiMiniSDKAgent')
export class PayHuaweiMiniSDKAgent extends ChannelPayAgent {
  /**
   * Must stay above `uncleared`, whose initializer reads it: fields are set in the order of their
   * declaration.
   */
  protected readonly payType = pbMsg.EnPayType.PAY_TYPE_HUAWEI_MINI;
  private readonly uncleared = new UnclearedOrders({
    payType: this.payType,
    list: async () => {
      const owned = await callHost(qg().obtainOwnedPurchases, this.appCredentials);
      return (owned.inAppPurchaseDataList ?? []).map((text) => JSON.parse(text).purchaseToken);
    },
    clear: (purchaseToken) =>
      callHost(qg().consumeOwnedPurchase, { ...this.appCredentials, purchaseToken }),
  });

  async pay(request: PayRequest): Promise<PayFailCode> {
    await this.uncleared.unblockNextPurchase();
    // `amount` is in hundredths of the price, so 600 looks up the product for 6.
    return this.orderAndCollect(request, ({ orderId, amount }) =>
      callHost(qg().createPurchaseIntent, {
        ...this.appCredentials,
        productId: productIdForPrice(amount / 100),
        developerPayload: JSON.stringify({ orderId, amount }),
      }),
    );
  }

  override notePaymentCounted(linkOrder: string): void {
    this.uncleared.rememberClearablePurchase(linkOrder);
  }

  override dispelOrder(linkOrder: string): void {
    void this.uncleared.clear(linkOrder);
  }

  override checkDispelOrder(): void {
    void this.uncleared.clearFinishedPurchases();
  }

  /**
   * Built anew for each host call. A missing id or key becomes an empty string.
   */
  private get appCredentials() {
    return { applicationID: this.info.appId ?? '', publicKey: this.info.appKey ?? '' };
  }
}
