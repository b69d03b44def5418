import { TickManager } from '../../core/tick-manager';
import { clock, timers } from '../../engine';
import { PlayerPrefs } from '../../player/player-prefs';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { unfinishedOrdersListed } from './ports';

/**
 * Seconds to wait before each of the queries that follow a payment. A channel reports the payment
 * to the server a moment later than to the player.
 */
export const pollWaits = { usual: [0, 1, 2, 3], nativeH5: [0, 0.25, 0.5, 0.75, 1] } as const;

/**
 * Seconds between two queries in the background. Once the server has answered, the pauses get
 * longer.
 */
const RETRY_DELAY = 10;
/**
 * Seconds for which the game asks the server for the order of a payment. A channel can take minutes
 * to report the payment to the server.
 */
const SEARCH_PERIOD = 600;
/** Preference with the time at which the latest payment began, for the next start of the game. */
const PAYMENT_START_KEY = 'pay/begun';

/**
 * Asks the server for paid orders. Only one request runs at a time, so the lists arrive in the
 * order in which the server made them. Fulfilment relies on that to forget finished orders.
 */
export class OrderQuery {
  /**
   * Ids of the goods of all orders that the server has reported since the game started, by order
   * id.
   */
  private readonly knownOrders = new Map<string, string>();
  /** How many orders were known when the latest payment began. */
  private knownBeforePayment = 0;
  private running: Promise<unknown> | null = null;
  private retry = 0;
  private lastPayment = Number.NEGATIVE_INFINITY;
  /** Callbacks for the arrival of a new order. The key is the id of the ordered good. */
  private readonly waiters = new Map<string, () => void>();
  private isClosed = false;
  /**
   * Whether the player has opened the game elsewhere, so that the server reports no more orders to
   * this session.
   */
  private isSessionOver = false;

  notePaymentStart(): void {
    this.knownBeforePayment = this.knownOrders.size;
    PlayerPrefs.setInt(PAYMENT_START_KEY, TickManager.timestamp);
  }

  /**
   * Looks for the order of a recent payment when the game starts. The system may have ended the
   * previous game while its player was paying in another app.
   */
  searchRecentPayment(): void {
    const age = TickManager.timestamp - PlayerPrefs.getInt(PAYMENT_START_KEY, 0);
    if (age < SEARCH_PERIOD) this.searchOrderInBackground();
  }

  /**
   * Whether an order has arrived since the latest payment began. If `goodId` is given, only orders
   * for that good count.
   */
  hasOrderSincePayment(goodId?: string): boolean {
    const found = [...this.knownOrders.values()].slice(this.knownBeforePayment);
    return goodId === undefined ? found.length > 0 : found.includes(goodId);
  }

  async queryOrdersUnlessRunning(): Promise<void> {
    if (!this.running) await this.tryQueryPaidOrders(false);
  }

  /**
   * Looks for the order of a payment that has just ended. Returns whether the order was found, even
   * if another query found it. If it wasn't found, the search continues in the background.
   */
  async pollForNewOrder(waits: readonly number[], goodId?: string): Promise<boolean> {
    for (const wait of waits) {
      if (wait > 0) await timers.sleep(wait);
      await this.tryQueryPaidOrders(true);
      if (this.hasOrderSincePayment(goodId)) return true;
      if (this.isSessionOver) break;
    }
    this.searchOrderInBackground();
    return false;
  }

  waitForNewOrder(goodId: string): Promise<void> {
    this.searchOrderInBackground();
    return new Promise((resolve) => this.waiters.set(goodId, resolve));
  }

  /** Looks for the order of a payment that may be under way, at growing intervals. */
  searchOrderInBackground(): void {
    this.lastPayment = clock.time;
    this.startQueryLoop();
  }

  /**
   * Asks the server after a pause, and repeats that until the server has answered and no order is
   * expected any more.
   */
  startQueryLoop(pause = RETRY_DELAY): void {
    timers.cancel(this.retry);
    if (this.isClosed) return;
    this.retry = timers.delay(pause, async () => {
      const hasAnswered = await this.tryQueryPaidOrders(false);
      const waited = clock.time - this.lastPayment;
      if (!hasAnswered) this.startQueryLoop();
      else if (waited < SEARCH_PERIOD) this.startQueryLoop(Math.max(RETRY_DELAY, waited));
    });
  }

  close(): void {
    this.isClosed = true;
    timers.cancel(this.retry);
  }

  /** Returns whether the server has answered. */
  private async tryQueryPaidOrders(afterPay: boolean): Promise<boolean> {
    while (this.running) await this.running;
    if (this.isClosed) return false;
    // Never ask for a single order by its id: only the whole list shows which orders are finished.
    const query = pbMsg.NcIapSearchBillOrder.create({ afterPay });
    const asking = askServer(query, pbMsg.NsIapSearchBillOrder);
    this.running = asking;
    const { reply, code } = await asking;
    this.running = null;
    this.isSessionOver = code === pbMsg.EnCode.CODE_INVALID_TOKEN;
    if (!reply || this.isClosed) return false;
    for (const { orderId, pid } of reply.orders) {
      if (this.knownOrders.has(orderId)) continue;
      this.knownOrders.set(orderId, pid);
      this.waiters.get(pid)?.();
      this.waiters.delete(pid);
    }
    unfinishedOrdersListed.emit(reply.orders);
    return true;
  }
}
