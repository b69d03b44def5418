/*
 * Places an order first, then lets the player pay in one of two ways. Outside iOS the host's
 * payment call takes over, and its outcome decides the result. On iOS the player gets a link to
 * copy, and the purchase ends here without a payment.
 */
import { tip } from '../../../core/tips-manager';
import { registered } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import { isPurchaseOver, PayFailCode, type PayRequest } from '../../pay/pay-define';
import { PlatformManager } from '../../platform-manager';
import { ChannelPayAgent } from '../channel-pay-agent';
import { callHost } from '../host-call';
import { askToPayOutsideGame } from '../mini-game/ios-purchase-feature';
import { qq } from './host';

@registered('PayQQSDKAgent')
export class PayQQSDKAgent extends ChannelPayAgent {
  protected readonly payType = pbMsg.EnPayType.PAY_TYPE_QQ_MINI_IAP;

  async pay(request: PayRequest): Promise<PayFailCode> {
    const order = await this.preOrder(request);
    // `preOrder` returns either an order or a code that already ends the purchase. The fields
    // below exist only on an order.
    if (isPurchaseOver(order)) return order;
    const { platform } = PlatformManager.instance;
    const { amount, PrePayId: prepayId, payUrl } = order;
    if (platform.os() !== 'ios') {
      // The amount is passed on unchanged: an order of 600 fen asks for a `starCurrency` of 600.
      const payment = callHost(qq().requestMidasPayment, { prepayId, starCurrency: amount });
      return this.waitForPayment(request, payment);
    }
    // The player pays through the copied link. The goods arrive when the game asks for paid orders
    // after the player's return.
    if (await askToPayOutsideGame({ fen: amount, way: 'link' })) {
      tip((await platform.copyToClipboard(payUrl)) ? 'ios_pay_copied' : 'pay_fail');
    }
    // This is the result whether the player declined, copied the link or couldn't copy it, since
    // no payment is known at this point.
    return PayFailCode.Dismissed;
  }
}
