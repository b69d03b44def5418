import { countAct } from '../../core/acts';
import { tip } from '../../core/tips-manager';
import { waitUntilUntouched } from '../../core/until';
import { createRegistered, faults, timers } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { pbMsg } from '../../protocol/messages';
import { serverState } from '../../protocol/server-state';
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

/** Seconds for which the player waits for what was paid; on a silent line it comes later, during play. */
const DELIVERY_TIMEOUT = 15;
/** Seconds for which the server may tell that a failed payment went through. */
const FAILURE_CHECK_TIMEOUT = 2;

type Finish = Pick<pbMsg.PayOrder, 'pointType' | 'pid' | 'orderId' | 'linkOrder'>;

/**
 * Routes a payment to the channel of this build, and talks to the server about its order. A payment
 * delivers nothing: goods come only for orders that the server reports as paid.
 */
export class PaySDKManager {
  static readonly instance = new PaySDKManager();

  agent: PaySDKAgent | null = null;
  /** A purchase is under way, from its tap to its goods. */
  isBuying = false;
  private query = new OrderQuery();
  /** The finishes that are on their way, by their orders' ids. */
  private readonly finishing = new Map<string, Promise<void>>();

  /** Whether offers are shown at all. */
  get hasPay(): boolean {
    return this.serverPayFlag && PlatformManager.instance.platform.isPayEnabled();
  }
  /** The server lets players buy. */
  get serverPayFlag(): boolean {
    return serverState.serverPayFlag;
  }
  /** The first purchase of energy is free. */
  get hasFirstFree(): boolean {
    return serverState.hasFirstFree;
  }

  /** A channel whose agent is not part of the build can't be paid. */
  setup(info: PaySDKInfo | undefined): void {
    this.agent = info
      ? createRegistered<PaySDKAgent>(`Pay${PayChannel[info.channel]}SDKAgent`)
      : null;
    if (!info || !this.agent) return;
    this.agent.init(info);
    this.agent.paiedCall = () => void this.queryOrder(true);
    this.agent.waitForOrder = (pid) => this.query.waitForOrder(pid);
  }

  /** The game has ended: what is still under way concerns nobody. */
  reset(): void {
    this.query.close();
    this.query = new OrderQuery();
    this.finishing.clear();
    this.isBuying = false;
  }

  warmUp(): void {
    this.agent?.warmUp();
  }

  /** An order for that good has come since the latest payment began. */
  hasNewOrder(pid: string): boolean {
    return this.query.hasNewOrder(pid);
  }

  /** After a payment that went through, it settles once the order was found or given up on. */
  async pay(request: PayRequest): Promise<PayFailCode> {
    reportPaymentStart(request);
    this.query.notePaymentStart();
    const code = await this.payThroughAgent(request).catch((error) => {
      faults.report(error, 'A payment');
      return PayFailCode.Cancel;
    });
    if (code !== PayFailCode.None) {
      // A host may take the money, and speak of a failure all the same; the player may pay outside; or
      // the server has sold from a balance, and its reply got lost.
      this.query.searchInBackground();
      return code === PayFailCode.Cancel ? this.recheckFailedPayment(request) : code;
    }
    countAct();
    const search = this.pollForOrder(request.pId);
    if (!(await showWaitingFor(search, DELIVERY_TIMEOUT))) tip('pay_late');
    return code;
  }

  /** Looks for what was paid and not yet delivered; after a payment, several times. */
  async queryOrder(afterPay = false): Promise<void> {
    if (!this.agent || !(this.hasPay || ServerConfigManager.isInReview)) return;
    await (afterPay ? this.pollForOrder() : this.query.queryUnlessRunning());
  }

  /** At the game's start: takes up what an earlier run has left behind, at the channel and here. */
  checkDispelOrder(): void {
    this.query.resumeSearch();
    this.agent?.checkDispelOrder();
  }

  /** Closes a delivered order. The server takes that together with the save, or neither. */
  finshBuy(order: Finish): void {
    const { finishing } = this;
    this.agent?.notePaymentCounted(order.linkOrder);
    if (finishing.has(order.orderId)) return;
    const finish = this.requestFinish(order).finally(() => finishing.delete(order.orderId));
    finishing.set(order.orderId, finish);
  }

  /** Settles, behind the loading indicator, when no finish is on its way any more. */
  async waitForFinishes(): Promise<void> {
    if (this.finishing.size > 0) await withWaitingScreen(Promise.all(this.finishing.values()));
  }

  private async requestFinish(order: Finish): Promise<void> {
    const { query } = this;
    const { pointType, pid, orderId } = order;
    // The server knows the order's channel, and expects this one from every build.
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
    // A store card begins only with the finish, so this can't wait for the player's next visit.
    if (!reply?.isSuccess) query.scheduleQuery();
  }

  /** Who gets the goods at the same moment is not told that the payment has failed. */
  private async recheckFailedPayment({ pId }: PayRequest): Promise<PayFailCode> {
    const search = this.query.pollForOrder([0], pId);
    return (await showWaitingFor(search, FAILURE_CHECK_TIMEOUT))
      ? PayFailCode.None
      : PayFailCode.Cancel;
  }

  private pollForOrder(pid?: string): Promise<boolean> {
    const waits = this.agent?.isNativeH5Pay() ? pollWaits.nativeH5 : pollWaits.usual;
    return this.query.pollForOrder(waits, pid);
  }

  private async payThroughAgent(request: PayRequest): Promise<PayFailCode> {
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

/** After a host's late answer the player has gone on, and no wait is to snatch what a finger drags. */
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
