import { countAsPlay } from '../../core/acts';
import { tip } from '../../core/tips-manager';
import { waitUntilUntouched } from '../../core/until';
import { createRegistered, faults, timers } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { pbMsg } from '../../protocol/messages';
import { stateFromReplies } from '../../protocol/state-from-replies';
import { AnalyticsSDKManager } from '../analytics/analytics-sdk-manager';
import { AnalyticsSpot } from '../analytics/analytics-spot';
import { AntiAddictionFlow } from '../anti-addiction-flow';
import { PlatformManager } from '../platform-manager';
import { AnalyticsChannel, PayChannel, type PaySDKInfo } from '../sdk-info';
import { ServerConfigManager } from '../server-config-manager';
import { OrderQuery, pollWaits } from './order-query';
import { PayFailCode, type PayRequest } from './pay-define';
import type { PaySDKAgent } from './pay-sdk-agent';
import { storeCardsChanged } from './ports';
import { toFen } from './price';
import { getQhType } from './qh-type';

/**
 * Seconds for which the player waits for the goods after a payment. If the network takes longer,
 * the goods arrive later, during play.
 */
const DELIVERY_TIMEOUT = 15;
/** Seconds that the server has to report that a failed payment went through after all. */
const FAILURE_CHECK_TIMEOUT = 2;

type Finish = Pick<pbMsg.PayOrder, 'pointType' | 'pid' | 'orderId' | 'linkOrder'>;

/**
 * Passes payments to the channel of this build, and talks to the server about their orders. A
 * payment itself delivers nothing: goods are delivered only for orders that the server reports as
 * paid.
 */
export class PaySDKManager {
  static readonly instance = new PaySDKManager();

  agent: PaySDKAgent | null = null;
  /** Whether a purchase is under way, from the tap on its button to its goods. */
  isBuying = false;
  private query = new OrderQuery();
  /** Requests that are finishing orders, by order id. */
  private readonly finishing = new Map<string, Promise<void>>();

  /** Whether players see offers for money at all. */
  get hasPay(): boolean {
    return this.serverPayFlag && PlatformManager.instance.platform.isPayEnabled();
  }
  /** Whether the server allows purchases with money. */
  get serverPayFlag(): boolean {
    return stateFromReplies.serverPayFlag;
  }
  /** Whether the player's first purchase of energy is free. */
  get hasFirstFree(): boolean {
    return stateFromReplies.hasFirstFree;
  }

  /**
   * Creates the payment agent of this build. If that agent is not part of the build, nothing can be
   * bought.
   */
  setup(info: PaySDKInfo | undefined): void {
    this.agent = info
      ? createRegistered<PaySDKAgent>(`Pay${PayChannel[info.channel]}SDKAgent`)
      : null;
    if (!info || !this.agent) return;
    this.agent.init(info);
    this.agent.paiedCall = () => void this.queryOrder(true);
    this.agent.waitForNewOrder = (pid) => this.query.waitForNewOrder(pid);
  }

  /** Called when the game ends. Drops everything that is still under way. */
  dropUnfinishedPayments(): void {
    this.query.close();
    this.query = new OrderQuery();
    this.finishing.clear();
    this.isBuying = false;
  }

  warmUp(): void {
    this.agent?.warmUp();
  }

  /** Whether an order for that good has arrived since the latest payment began. */
  hasOrderSincePayment(goodId: string): boolean {
    return this.query.hasOrderSincePayment(goodId);
  }

  /**
   * Lets the player pay, and returns the result. After a successful payment, it resolves only when
   * the order was found or `DELIVERY_TIMEOUT` is over.
   */
  async pay(request: PayRequest): Promise<PayFailCode> {
    reportPaymentStart(request);
    this.query.notePaymentStart();
    const code = await this.checkAntiAddictionAndPay(request).catch((error) => {
      faults.report(error, 'A payment');
      return PayFailCode.Cancel;
    });
    if (code !== PayFailCode.None) {
      // Look for an order in spite of the failure. The host may have taken the money, the player
      // may pay outside the game, or the server has sold from a balance and its reply got lost.
      this.query.searchOrderInBackground();
      return code === PayFailCode.Cancel ? this.recheckFailedPayment(request) : code;
    }
    countAsPlay();
    const search = this.pollForNewOrder(request.pId);
    if (!(await showWaitingFor(search, DELIVERY_TIMEOUT))) tip('pay_late');
    return code;
  }

  /**
   * Looks for orders that are paid, but not delivered yet. After a payment it asks several times.
   */
  async queryOrder(afterPay = false): Promise<void> {
    if (!this.agent || !(this.hasPay || ServerConfigManager.isInReview)) return;
    await (afterPay ? this.pollForNewOrder() : this.query.queryOrdersUnlessRunning());
  }

  /**
   * Called when the game starts. Continues with payments that were unfinished when the game last
   * ended, both on the server and at the payment channel.
   */
  resumeUnfinishedPayments(): void {
    this.query.searchRecentPayment();
    this.agent?.checkDispelOrder();
  }

  /**
   * Closes a delivered order on the server. The same request saves the record with the goods, and
   * the server accepts both or neither.
   */
  finshBuy(deliveredOrder: Finish): void {
    const { finishing } = this;
    this.agent?.notePaymentCounted(deliveredOrder.linkOrder);
    if (finishing.has(deliveredOrder.orderId)) return;
    const finish = this.saveAndFinishOrder(deliveredOrder).finally(() =>
      finishing.delete(deliveredOrder.orderId),
    );
    finishing.set(deliveredOrder.orderId, finish);
  }

  /**
   * Resolves when no request that finishes an order is under way. Shows a waiting screen until
   * then.
   */
  async showWaitingUntilOrdersFinish(): Promise<void> {
    if (this.finishing.size > 0) await withWaitingScreen(Promise.all(this.finishing.values()));
  }

  private async saveAndFinishOrder(order: Finish): Promise<void> {
    const { query } = this;
    const { pointType, pid, orderId } = order;
    // The server expects this value from every build, because it already knows the order's real
    // channel.
    const payType = pbMsg.EnPayType.PAY_TYPE_WX_MIDAS;
    const body = pbMsg.NcIapFinishBuy.create({ pointType, pid, orderId, payType });
    const reply = await PlayerManager.request({
      id: pbMsg.EnMid.MID_NC_IAP_FINISH_BUY,
      body,
      attach: ({ data, version, preVersion, validData }) =>
        Object.assign(body, { userData: data, dataVersion: version, preVersion, validData }),
      applyReply: (response) => {
        const finished = response.takeResponsePart(pbMsg.NsIapFinishBuy);
        if (finished?.isSuccess) this.agent?.dispelOrder(finished.content.linkOrder);
        const cards = response.takeResponsePart(pbMsg.NsStoreCardData);
        if (cards?.isSuccess) storeCardsChanged.emit(cards.content);
        return null;
      },
    });
    // If the request has failed, the game soon searches for the order again. This can't wait for
    // the player's next visit, because a store card becomes valid only when its order is finished.
    if (!reply?.isSuccess) query.startQueryLoop();
  }

  /**
   * Asks the server about a payment that seems to have failed. If it was paid after all, the goods
   * arrive now, and a message about a failure would be wrong.
   */
  private async recheckFailedPayment({ pId }: PayRequest): Promise<PayFailCode> {
    const search = this.query.pollForNewOrder([0], pId);
    return (await showWaitingFor(search, FAILURE_CHECK_TIMEOUT))
      ? PayFailCode.None
      : PayFailCode.Cancel;
  }

  private pollForNewOrder(goodId?: string): Promise<boolean> {
    const waits = this.agent?.isNativeH5Pay() ? pollWaits.nativeH5 : pollWaits.usual;
    return this.query.pollForNewOrder(waits, goodId);
  }

  private async checkAntiAddictionAndPay(request: PayRequest): Promise<PayFailCode> {
    const { agent } = this;
    if (!agent) return PayFailCode.ConfigError;
    if (agent.info.antiAddiction) {
      return AntiAddictionFlow.checkPay(request.price).then(
        () => agent.pay(request),
        () => PayFailCode.AntiAddiction,
      );
    }
    return agent.pay(request);
  }
}

/**
 * Waits at most `seconds` until `search` ends, and shows a waiting screen meanwhile. The screen
 * appears only when no finger touches the game: if the host has answered late, the player may be
 * dragging something by now.
 */
async function showWaitingFor(search: Promise<boolean>, seconds: number): Promise<boolean | null> {
  const outcome = timers.withTimeout(seconds, search);
  await Promise.race([waitUntilUntouched(), outcome]);
  return withWaitingScreen(outcome);
}

function reportPaymentStart({ level, pId, price }: PayRequest): void {
  AnalyticsSDKManager.instance
    .trackEvent(AnalyticsSpot.PayStart)
    .parameter('level_id', String(level))
    .parameter('gift_id', pId)
    .parameter('gift_price', String(toFen(price)))
    .parameter('token_type', getQhType(pId))
    .flush(AnalyticsChannel.QH);
}
