/*
 * Places an order at the server, lets the player decide in the payment window, and then reports
 * the payment to the server. Each way out ends in a PayFailCode.
 */
import { registered } from '../../../engine';
import { withWaitingScreen } from '../../../player/with-waiting-screen';
import { askServer } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import { PayFailCode, type PayRequest } from '../../pay/pay-define';
import { PaySDKAgent } from '../../pay/pay-sdk-agent';
import { orderAtConfirmedPrice } from '../../pay/place-order';
import { payWindows } from '../../pay/ports';

const { EnCode, EnPayType } = pbMsg;

/**
 * The browser's stand-in for a payment channel. It opens a payment window in which no money moves.
 */
@registered('PayWebSDKAgent')
export class PayWebSDKAgent extends PaySDKAgent {
  override async pay(request: PayRequest): Promise<PayFailCode> {
    const reply = await orderAtConfirmedPrice(request, EnPayType.PAY_TYPE_STAND_IN);
    const order = reply?.takeResponsePart(pbMsg.NsIapBuy)?.content;
    if (reply?.errorCode === EnCode.CODE_IAP_INVALID_PLAT) {
      // Without a bill, the window says that nothing can be bought. The player has then seen the
      // reason, so the purchase ends as dismissed.
      await payWindows.showPaymentWindow(null);
      return PayFailCode.Dismissed;
    }
    if (!order) return this.handleRefusedOrder(reply);

    const { orderId, amount, rewards } = order;
    const answer = await payWindows.showPaymentWindow({
      name: request.details,
      fen: amount,
      rewards,
    });
    // The answer 'cancel', which also stands for a window closed without an answer, ends as
    // Dismissed.
    if (answer !== 'pay') return answer === 'fail' ? PayFailCode.Cancel : PayFailCode.Dismissed;

    const { isSuccess, code } = await withWaitingScreen(
      askServer(pbMsg.NcTillPay.create({ orderId })),
    );
    if (isSuccess) return PayFailCode.None;
    // With a code, the server has refused the payment. Without one, the outcome is unknown, so the
    // order is searched for instead.
    return code ? PayFailCode.Cancel : this.endAndSearchOrder('pay_unknown');
  }
}
