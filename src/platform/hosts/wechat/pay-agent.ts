import { GameUtils } from '../../../core/game-utils';
import { registered, timers } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import { PayFailCode, type PayRequest } from '../../pay/pay-define';
import { uploadWhatIsSold, whileWaiting } from '../../pay/place-order';
import { toFen } from '../../pay/price';
import { PlatformManager } from '../../platform-manager';
import { ChannelPayAgent } from '../channel-pay-agent';
import { callHost } from '../host-call';
import { showIosGuide } from '../mini-game/ios-purchase-feature';
import { wx } from './host';

const { EnPayType, EnRewardType } = pbMsg;

/** Seconds before each order that follows a top-up: the server hears of it a moment later. */
const balanceWaits = [0, 1, 2, 3];

/** WeChat sells from a balance, of which the server first says how much is missing. */
@registered('PayMidasSDKAgent')
export class PayMidasSDKAgent extends ChannelPayAgent {
  protected readonly payType = EnPayType.PAY_TYPE_WX_MIDAS;

  async pay(request: PayRequest): Promise<PayFailCode> {
    const system = PlatformManager.instance.platform.os();
    if (system === 'mac' || system === 'devtools') return this.explain('pay_no_mac');
    if (system === 'ios') return this.byConversation(request);

    const missing = await this.buyFromBalance(request, false);
    if (typeof missing === 'number') return missing;
    const { needBuy: buyQuantity, offerId } = missing;
    const code = await this.outcomeOf(callHost(wx().requestMidasPayment, { offerId, buyQuantity }));
    if (code !== PayFailCode.None) return code;
    for (const wait of balanceWaits) {
      if (wait > 0) await whileWaiting(timers.sleep(wait));
      const end = await this.buyFromBalance(request, true);
      if (typeof end !== 'number') continue;
      return end === PayFailCode.NetworkError ? this.explain('pay_balance') : end;
    }
    // Never a second top-up: the first one pays for the next try.
    return this.explain('pay_balance');
  }

  private async buyFromBalance(
    request: PayRequest,
    afterPay: boolean,
  ): Promise<pbMsg.NsIapNeedPay | PayFailCode> {
    const reply = await this.order(request, { afterPay });
    if (typeof reply === 'number') return reply;
    const missing = reply.takeResponsePart(pbMsg.NsIapNeedPay);
    if (missing?.isSuccess) return missing.content;
    const isPlaced = reply.takeResponsePart(pbMsg.NsIapBuy)?.isSuccess;
    return isPlaced ? PayFailCode.None : PayFailCode.NetworkError;
  }

  /** The customer service sends a link to pay with; the goods come with a later query. */
  private async byConversation(request: PayRequest): Promise<PayFailCode> {
    const goesOn = await showIosGuide({ fen: toFen(request.price), way: 'service' });
    if (!goesOn) return PayFailCode.Dismissed;
    await uploadWhatIsSold(request);
    const order = {
      uid: request.userId,
      pid: request.pId,
      type: String(request.point_type),
      attach: getPayAttachStr(request),
      env: GameUtils.isTest() ? 'dev' : 'release',
    };
    PlatformManager.instance.platform.openCustomerServiceConversation(true, {
      sessionFrom: `store-buy:${JSON.stringify(order)}`,
      sendMessageImg: this.info.messageCardUrl,
      success: this.paiedCall,
    });
    return PayFailCode.Dismissed;
  }
}

/** The goods of an order as the customer service reads them; cards are joined to fit its limit. */
export function getPayAttachStr({ rewards = [] }: Pick<PayRequest, 'rewards'>): string {
  if (rewards.length === 0) return '{}';
  if (rewards[0]?.type === EnRewardType.REWARD_TYPE_CARD) {
    const cards = rewards.map(({ type, itemId, amount }) => `${type}_${itemId}_${amount}`);
    return JSON.stringify({ rewards: [{ item_id: cards.join('|') }] });
  }
  return JSON.stringify({
    rewards: rewards.map(({ type, itemId, amount }) => ({ type, item_id: itemId, amount })),
  });
}
