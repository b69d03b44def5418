import { registered } from '../../../engine';
import { whileWaiting } from '../../../player/while-waiting';
import { ask } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import { PayFailCode, type PayRequest } from '../../pay/pay-define';
import { PaySDKAgent } from '../../pay/pay-sdk-agent';
import { placeOrder } from '../../pay/place-order';
import { payWindows } from '../../pay/ports';

const { EnCode, EnMid, EnPayType } = pbMsg;

/** The browser's stand-in for a payment channel: a till at which no money moves. */
@registered('PayWebSDKAgent')
export class PayWebSDKAgent extends PaySDKAgent {
  override async pay(request: PayRequest): Promise<PayFailCode> {
    const reply = await placeOrder(request, EnPayType.PAY_TYPE_STAND_IN);
    const order = reply?.takeResponsePart(pbMsg.NsIapBuy)?.content;
    if (reply?.errorCode === EnCode.CODE_IAP_INVALID_PLAT) {
      await payWindows.till(null);
      return PayFailCode.Dismissed;
    }
    if (!order) return this.explainRefusal(reply?.errorCode);

    const { orderId, amount, rewards } = order;
    const answer = await payWindows.till({ name: request.details, fen: amount, rewards });
    if (answer !== 'pay') return answer === 'fail' ? PayFailCode.Cancel : PayFailCode.Dismissed;

    const payment = pbMsg.NcTillPay.create({ orderId });
    const receipt = await whileWaiting(ask(EnMid.MID_NC_TILL_PAY, payment));
    if (receipt) return receipt.isSuccess ? PayFailCode.None : PayFailCode.Cancel;
    return this.expectGoods('pay_unknown');
  }
}
