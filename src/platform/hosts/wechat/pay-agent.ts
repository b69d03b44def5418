import { GameUtils } from '../../../core/game-utils';
import { tip } from '../../../core/tips-manager';
import { registered } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import { getPayAttachStr } from '../../pay/pay-attach';
import { isPurchaseOver, PayFailCode, type PayRequest } from '../../pay/pay-define';
import { PaySDKManager } from '../../pay/pay-sdk-manager';
import { uploadRecordIfNeeded } from '../../pay/place-order';
import { toFen } from '../../pay/price';
import { PlatformManager } from '../../platform-manager';
import { ChannelPayAgent } from '../channel-pay-agent';
import { callHost } from '../host-call';
import { askToPayOutsideGame } from '../mini-game/ios-purchase-feature';
import { wx } from './host';

const { EnPayType } = pbMsg;

/**
 * WeChat takes the price from the player's balance. If the balance is too low, the server says how
 * much is missing, and the player first tops it up.
 */
@registered('PayMidasSDKAgent')
export class PayMidasSDKAgent extends ChannelPayAgent {
  protected readonly payType = EnPayType.PAY_TYPE_WX_MIDAS;

  async pay(request: PayRequest): Promise<PayFailCode> {
    const system = PlatformManager.instance.platform.os();
    if (system === 'mac' || system === 'devtools') return this.endWithMessage('pay_no_mac');
    if (system === 'ios') return this.offerPaymentConversation(request);

    const missing = await this.buyFromBalance(request, false);
    if (isPurchaseOver(missing)) return missing;
    const { needBuy: buyQuantity, offerId } = missing;
    const topUp = { mode: 'game', currencyType: 'CNY', offerId, buyQuantity } as const;
    const payment = callHost(wx().requestMidasPayment, topUp);
    const code = await this.waitForPayment(request, payment);
    if (code !== PayFailCode.None) return code;
    const end = await this.buyFromBalance(request, true);
    // Never ask for a second top-up: the server pays for the order as soon as it hears of the first
    // one.
    return end === PayFailCode.None ? end : this.endAndSearchOrder('pay_late');
  }

  private async buyFromBalance(
    request: PayRequest,
    afterPay: boolean,
  ): Promise<pbMsg.NsIapNeedPay | PayFailCode> {
    const reply = await this.placeOrderWithLogin(request, { afterPay });
    if (isPurchaseOver(reply)) return reply;
    const missing = reply.takeResponsePart(pbMsg.NsIapNeedPay);
    if (missing?.isSuccess) return missing.content;
    const isPlaced = reply.takeResponsePart(pbMsg.NsIapBuy)?.isSuccess;
    return isPlaced ? PayFailCode.None : PayFailCode.NetworkError;
  }

  /**
   * Offers a chat in which the customer service sends a payment link. The goods arrive when the
   * game later asks the server for paid orders.
   */
  private async offerPaymentConversation(request: PayRequest): Promise<PayFailCode> {
    const goesOn = await askToPayOutsideGame({ fen: toFen(request.price), way: 'service' });
    if (!goesOn) return PayFailCode.Dismissed;
    if (!(await uploadRecordIfNeeded(request))) return PayFailCode.NetworkError;
    const order = {
      uid: request.userId,
      pid: request.pId,
      type: String(request.point_type),
      attach: getPayAttachStr(request),
      env: GameUtils.isTest() ? 'dev' : 'release',
    };
    const card = {
      sessionFrom: `store-buy:${JSON.stringify(order)}`,
      sendMessageImg: this.info.messageCardUrl,
    };
    const { platform } = PlatformManager.instance;
    void platform.openCustomerServiceConversation(true, card).then((hasOpened) => {
      if (hasOpened) void PaySDKManager.instance.queryOrder();
      else tip('pay_fail');
    });
    return PayFailCode.Dismissed;
  }
}
