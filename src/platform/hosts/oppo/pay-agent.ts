/*
 * Pays in two stages: it first asks the host for its version, then places the order with that
 * version and hands the signed order to the host's payment call.
 */
import { registered } from '../../../engine';
import { withWaitingScreen } from '../../../player/with-waiting-screen';
import { pbMsg } from '../../../protocol/messages';
import { PayFailCode, type PayRequest } from '../../pay/pay-define';
import { ChannelPayAgent } from '../channel-pay-agent';
import { ANSWER_TIMEOUT, callHost } from '../host-call';
import { qg } from './host';

@registered('PayOppoSDKAgent')
export class PayOppoSDKAgent extends ChannelPayAgent {
  protected readonly payType = pbMsg.EnPayType.PAY_TYPE_OPPO_MINI;
  protected override readonly maxLoginRenewals = 1;

  async pay(request: PayRequest): Promise<PayFailCode> {
    // The version has to be known before the order is placed, because it is part of the order's
    // data. If the host doesn't answer, the purchase ends here and no order exists yet.
    const asking = callHost(qg().getSystemInfo, {}, ANSWER_TIMEOUT);
    const system = await withWaitingScreen(asking).catch(() => null);
    if (!system) return PayFailCode.NetworkError;
    const appId = this.info.appId ?? '';
    // The host uses other names for some fields: `timeStamp` becomes `timestamp`, and `orderId`
    // becomes `orderNo`.
    return this.orderAndCollect(
      request,
      ({ token, timeStamp, paySign, orderId }) =>
        callHost(qg().pay, { appId, token, timestamp: timeStamp, paySign, orderNo: orderId }),
      { engineVersion: String(system.platformVersionCode) },
    );
  }
}
