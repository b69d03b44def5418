/*
 * Carries one purchase through a mini-game host: it places an order with the server, lets the
 * agent charge the player, and turns the outcome into a PayFailCode. Each route places its orders
 * through one shared step, which asks the player to log in again when the login has expired. Where
 * the payment continues outside the game, the route ends as Dismissed, and the goods depend on a
 * later query for paid orders.
 */
import { PLATFORM_TYPE } from '../../core/framework-enum';
import { GameUtils } from '../../core/game-utils';
import { pbMsg } from '../../protocol/messages';
import type { NetworkResponse } from '../../protocol/network-response';
import { AnalyticsSDKManager } from '../analytics/analytics-sdk-manager';
import { PlatformManager } from '../platform-manager';
import { PayFailCode, type PayRequest } from './pay-define';
import type { PaySDKAgent } from './pay-sdk-agent';
import { placeOrder } from './place-order';
import { payWindows } from './ports';

const { EnCode, EnPayType, EnRewardType } = pbMsg;

const MOST_LOGINS = 3;
const loginExpired: ReadonlySet<number> = new Set([
  EnCode.CODE_INVALID_TOKEN,
  EnCode.CODE_INVALID_WX_SESSION_KEY,
]);

/** One purchase on a mini-game host, where the game places the order and the host collects. */
export class MiniGamePurchase {
  /**
   * Counts over the whole purchase, not per order, so the orders before and after a charge share
   * the three logins.
   */
  private logins = 0;
  private readonly platform = PlatformManager.instance.platform;
  private readonly isIos = /ios/i.test(this.platform.os());

  constructor(
    private readonly request: PayRequest,
    private readonly agent: PaySDKAgent,
  ) {}

  /** WeChat pays from a balance: the server first says how much of it is missing. */
  async byWeChat(): Promise<PayFailCode> {
    if (!this.agent.canPayOnHost()) return explain('pay_no_mac');
    if (this.isIos) return this.byConversation();
    // The first order goes out with afterPay false. After a successful charge the same order is
    // placed again with true, and if the balance is still short, the player is charged again. Only
    // a return ends the loop.
    for (let afterPay = false; ; afterPay = true) {
      const reply = await this.order(EnPayType.PAY_TYPE_WX_MIDAS, afterPay);
      if (typeof reply === 'number') return reply;
      const missing = reply.takeResponsePart(pbMsg.NsIapNeedPay);
      // Without a valid statement of what is missing, no charge is needed, and the reply to the
      // purchase itself decides.
      if (!missing?.isSuccess) {
        const isPlaced = reply.takeResponsePart(pbMsg.NsIapBuy)?.isSuccess;
        return isPlaced ? PayFailCode.None : PayFailCode.NetworkError;
      }
      const { needBuy, offerId } = missing.content;
      const code = await this.agent.charge({ buyQuantity: needBuy, offerId });
      // Every failed charge becomes Cancel, because that is the code for which PaySDKManager asks
      // the server whether the payment went through after all.
      if (code !== PayFailCode.None) return PayFailCode.Cancel;
    }
  }

  /** QQ and ByteDance. */
  async byPrepaidOrder(): Promise<PayFailCode> {
    const platformType = this.platform.platformType();
    const reply = await this.order(getPayTypeByPlatformType(platformType), false);
    if (typeof reply === 'number') return reply;
    const placed = reply.takeResponsePart(pbMsg.NsIapBuy);
    if (!placed?.isSuccess) return PayFailCode.NetworkError;

    const { amount, PrePayId, payUrl } = placed.content;
    const charge = { buyQuantity: amount, prepayId: PrePayId, details: this.request.details };
    if (!this.isIos) {
      const code = await this.agent.charge(charge);
      return code === PayFailCode.None ? code : PayFailCode.Cancel;
    }
    if (platformType === PLATFORM_TYPE.QQ) {
      await payWindows.showIosGuide({ platformType, payUrl, amount });
      // Showing the guide doesn't prove a payment, so this can't be None. PaySDKManager searches
      // for the order in the background after this code.
      return PayFailCode.Dismissed;
    }
    const guide = await this.agent.iosPay(charge);
    if (guide === PayFailCode.ConfigError) return explain('pay_no_ios');
    // The agent returns either the contents of the guide or a code. Any code that reaches this
    // point ends the purchase.
    if (typeof guide === 'number') return PayFailCode.Cancel;
    await payWindows.showIosGuide({ ...guide, platformType, amount: amount / 100 });
    return PayFailCode.Dismissed;
  }

  /** The customer service sends a link to pay with; the goods come with a later query. */
  private async byConversation(): Promise<PayFailCode> {
    if (!(await payWindows.askConversation())) return PayFailCode.Dismissed;
    const { request } = this;
    const order = {
      uid: request.userId,
      pid: request.pId,
      type: String(request.point_type),
      attach: getPayAttachStr(request),
      env: GameUtils.isTest() ? 'dev' : 'release',
    };
    // The call isn't awaited: the purchase ends while the conversation may still be open. If the
    // host reports success later, paiedCall starts the search for the order.
    this.platform.openCustomerServiceConversation(true, {
      sessionFrom: `store-buy:${JSON.stringify(order)}`,
      sendMessageImg: this.agent.info.messageCardUrl ?? '',
      success: () => this.agent.paiedCall(),
    });
    return PayFailCode.Dismissed;
  }

  private async order(
    payType: pbMsg.EnPayType,
    afterPay: boolean,
  ): Promise<NetworkResponse | PayFailCode> {
    // Repeats the order with the same afterPay, so a login that expires after a charge doesn't
    // lead back to the first step and a second charge.
    for (;;) {
      const reply = await placeOrder(this.request, payType, { afterPay });
      if (reply?.isSuccess) return reply;
      const code = reply?.errorCode ?? 0;
      // The counter rises only for expired logins, because the first condition returns early for
      // other codes. Three logins raise it from 0 to 3, and the fourth expired reply ends the
      // purchase. A missing reply has code 0 and isn't retried.
      if (!loginExpired.has(code) || this.logins++ >= MOST_LOGINS) return PayFailCode.NetworkError;
      const event = AnalyticsSDKManager.instance.trackEvent('midas_pay_error');
      event.parameter('error_code', code).flush();
      if (!(await payWindows.logInAgain())) return PayFailCode.Cancel;
    }
  }
}

async function explain(text: string): Promise<PayFailCode> {
  await payWindows.explain(text);
  return PayFailCode.Dismissed;
}

/**
 * Every type other than ByteDance gets the QQ payment type.
 */
export const getPayTypeByPlatformType = (type: PLATFORM_TYPE): pbMsg.EnPayType =>
  type === PLATFORM_TYPE.BYTEDANCE ? EnPayType.PAY_TYPE_KV : EnPayType.PAY_TYPE_QQ_MINI_IAP;

/** The goods of an order as the customer service reads them; cards are joined to fit its limit. */
export function getPayAttachStr({ rewards = [] }: Pick<PayRequest, 'rewards'>): string {
  if (rewards.length === 0) return '{}';
  // The first reward decides the form for the whole list. Cards 7 and 8 of type 19, one each,
  // become the single item_id "19_7_1|19_8_1".
  if (rewards[0]?.type === EnRewardType.REWARD_TYPE_CARD) {
    const cards = rewards.map(({ type, itemId, amount }) => `${type}_${itemId}_${amount}`);
    return JSON.stringify({ rewards: [{ item_id: cards.join('|') }] });
  }
  return JSON.stringify({
    rewards: rewards.map(({ type, itemId, amount }) => ({ type, item_id: itemId, amount })),
  });
}
