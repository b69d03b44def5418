/*
 * Pays on Vivo. The inherited orderAndCollect() gets the request and a callback, which turns the
 * order into the JSON text that the host's pay function expects.
 */
import { registered } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import type { PayFailCode, PayRequest } from '../../pay/pay-define';
import { ChannelPayAgent } from '../channel-pay-agent';
import { callHost } from '../host-call';
import { qg } from './host';

@registered('PayVivoSDKAgent')
export class PayVivoSDKAgent extends ChannelPayAgent {
  protected readonly payType = pbMsg.EnPayType.PAY_TYPE_VIVO_MINI;

  pay(request: PayRequest): Promise<PayFailCode> {
    return this.orderAndCollect(request, ({ orderId, amount, paySign, notifyUrl }) => {
      const { appId } = this.info;
      // Only the app id and the name are added here. The signature and the other values come from
      // the order unchanged.
      const order = { appId, orderId, amount, name: request.details, paySign, notifyUrl };
      return callHost(qg().pay, { orderInfo: JSON.stringify(order) });
    });
  }
}
