import { Entry } from '../../../core/entry';
import { TipsManager } from '../../../core/tips-manager';
import { registered } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import { PayFailCode, type PayRequest } from '../../pay/pay-define';
import { PaySDKAgent } from '../../pay/pay-sdk-agent';
import { ask, placeOrder, whileWaiting } from '../../pay/place-order';
import { payWindows } from '../../pay/ports';

const { EnCode, EnMid, EnPayType } = pbMsg;

/** The browser's stand-in for a payment channel: a till at which no money moves. */
@registered('PayWebSDKAgent')
export class PayWebSDKAgent extends PaySDKAgent {
  override async pay(request: PayRequest): Promise<PayFailCode> {
    const reply = await placeOrder(request, EnPayType.PAY_TYPE_STAND_IN);
    const order = reply?.takeResponsePart(pbMsg.NsIapBuy)?.content;
    if (!order) return this.explainRefusal(reply?.errorCode);

    const { orderId, amount, rewards } = order;
    const answer = await payWindows.till({ name: request.details, fen: amount, rewards });
    if (answer !== 'pay') return answer === 'fail' ? PayFailCode.Cancel : PayFailCode.Dismissed;

    const payment = pbMsg.NcTillPay.create({ orderId });
    const receipt = await whileWaiting(ask(EnMid.MID_NC_TILL_PAY, payment));
    if (receipt) return receipt.isSuccess ? PayFailCode.None : PayFailCode.Cancel;
    // It may have been paid all the same, so a retry must not be offered.
    return this.expectGoods('pay_unknown');
  }

  private async explainRefusal(code: pbMsg.EnCode | undefined): Promise<PayFailCode> {
    switch (code) {
      case EnCode.CODE_IAP_INVALID_PLAT:
        await payWindows.till(null);
        return PayFailCode.Dismissed;
      case EnCode.CODE_IAP_ORDER_STATE_NOT_MATCH:
        return this.expectGoods('pay_pending');
      case EnCode.CODE_IAP_INVALID_INFO:
        return PayFailCode.ConfigError;
      default:
        return PayFailCode.NetworkError;
    }
  }

  private expectGoods(tip: string): PayFailCode {
    Entry.getManager(TipsManager)?.show(tip);
    this.paiedCall();
    return PayFailCode.Dismissed;
  }
}
