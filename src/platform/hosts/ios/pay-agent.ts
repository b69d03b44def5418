/*
 * Pays through Apple's store by the native class `ApplePay`, and finishes transactions that are
 * still open. `pay` lets `uncleared` handle earlier transactions before the inherited purchase
 * starts; if that rejects, no purchase begins. The other order hooks pass their calls to the same
 * `uncleared`, without waiting for any clearing to end.
 */
import { registered } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import type { PayFailCode, PayRequest } from '../../pay/pay-define';
import { toFen } from '../../pay/price';
import { productIdForPrice } from '../../pay/store-products';
import { HostError } from '../host-call';
import { NativeManager, parseAnswer } from '../native/native-manager';
import { NativePayAgent } from '../native/native-pay-agent';
import { UnclearedOrders } from '../uncleared-orders';

const CLASS = 'ApplePay';

@registered('PayAppleSDKAgent')
export class PayAppleSDKAgent extends NativePayAgent {
  protected readonly payType = pbMsg.EnPayType.PAY_TYPE_IOS_NATIVE;
  /**
   * Set after `super(CLASS)` has returned and after `payType`, which it reads. The base
   * constructor can't use it yet.
   */
  private readonly uncleared = new UnclearedOrders({
    payType: this.payType,
    list: async () => parseAnswer(NativeManager.callForText(CLASS, 'unfinishedTransactions')) ?? [],
    async clear(transaction) {
      const isFinished = NativeManager.callSucceeds(CLASS, 'finishTransaction', transaction);
      // Rejects the promise, so that a failed finish doesn't look like a cleared transaction.
      if (!isFinished) throw new HostError('The app store did not finish the transaction.');
    },
  });

  constructor() {
    super(CLASS);
  }

  /** Loads the store's products in advance, so that the first purchase needn't wait for them. */
  override warmUp(): void {
    NativeManager.call(CLASS, 'requestProducts', JSON.stringify(this.info.productIds));
  }

  override async pay(request: PayRequest): Promise<PayFailCode> {
    await this.uncleared.unblockNextPurchase();
    return super.pay(request);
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
   * The request's own product id counts only at the full price. If `toFen(price)` is 600, a `fen`
   * of 600 uses `iOSProductId`, but 300 looks up the product for 3. A missing id also leads to the
   * lookup.
   */
  protected override getProductId({ iOSProductId, price }: PayRequest, fen: number): string {
    return (fen === toFen(price) && iOSProductId) || productIdForPrice(fen / 100);
  }
}
