import { TickManager } from '../../core/tick-manager';
import { clock, timers } from '../../engine';
import { PlayerPrefs } from '../../player/player-prefs';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { ordersFound } from './ports';

/** Seconds before each request of a poll: a channel tells the server a moment after the player. */
export const pollWaits = { usual: [0, 1, 2, 3], nativeH5: [0, 0.25, 0.5, 0.75, 1] } as const;

/** Seconds between queries while something may be owed and the server can't be reached. */
const RETRY_DELAY = 10;
/** For so long after a payment its order may still come: a channel can take minutes to tell the server. */
const SEARCH_PERIOD = 600;
/** When the latest payment began, for the next start. */
const PAYMENT_START_KEY = 'pay/begun';

/**
 * Asks the server for paid orders. One request runs at a time, so lists arrive in the order in
 * which the server made them: fulfilment relies on that to forget finished orders.
 */
export class OrderQuery {
  /** The goods of all orders that the server has told of in this game, by the orders' ids. */
  private readonly knownOrders = new Map<string, string>();
  /** How many of them were known when the latest payment began. */
  private knownBeforePayment = 0;
  private running: Promise<unknown> | null = null;
  private retry = 0;
  private lastPayment = Number.NEGATIVE_INFINITY;
  /** Who waits for an order, by the good. */
  private readonly waiters = new Map<string, () => void>();
  private isClosed = false;
  /** The player has opened the game elsewhere: the server tells this session nothing more. */
  private isSessionOver = false;

  notePaymentStart(): void {
    this.knownBeforePayment = this.knownOrders.size;
    PlayerPrefs.setInt(PAYMENT_START_KEY, TickManager.timestamp);
  }

  /** At the game's start: the system may have ended the last one while its player paid in another app. */
  resumeSearch(): void {
    const age = TickManager.timestamp - PlayerPrefs.getInt(PAYMENT_START_KEY, 0);
    if (age < SEARCH_PERIOD) this.searchInBackground();
  }

  /** An order has come since the latest payment began; where a good is named, one for that. */
  hasNewOrder(pid?: string): boolean {
    const found = [...this.knownOrders.values()].slice(this.knownBeforePayment);
    return pid === undefined ? found.length > 0 : found.includes(pid);
  }

  /** Dropped while another one runs. */
  async queryUnlessRunning(): Promise<void> {
    if (!this.running) await this.queryPaidOrders(false);
  }

  /** After a payment. Returns whether its order was found, whichever query has found it. */
  async pollForOrder(waits: readonly number[], pid?: string): Promise<boolean> {
    for (const wait of waits) {
      if (wait > 0) await timers.sleep(wait);
      await this.queryPaidOrders(true);
      if (this.hasNewOrder(pid)) return true;
      if (this.isSessionOver) break;
    }
    this.searchInBackground();
    return false;
  }

  /** Settles when there is a new order for that good. */
  waitForOrder(pid: string): Promise<void> {
    this.searchInBackground();
    return new Promise((resolve) => this.waiters.set(pid, resolve));
  }

  /** A payment may be on its way: the game looks for its order, ever more seldom. */
  searchInBackground(): void {
    this.lastPayment = clock.time;
    this.scheduleQuery();
  }

  /** Goes on asking in the background until the server has answered, and no order is awaited any more. */
  scheduleQuery(pause = RETRY_DELAY): void {
    timers.cancel(this.retry);
    if (this.isClosed) return;
    this.retry = timers.delay(pause, async () => {
      const hasAnswered = await this.queryPaidOrders(false);
      const waited = clock.time - this.lastPayment;
      if (!hasAnswered) this.scheduleQuery();
      else if (waited < SEARCH_PERIOD) this.scheduleQuery(Math.max(RETRY_DELAY, waited));
    });
  }

  close(): void {
    this.isClosed = true;
    timers.cancel(this.retry);
  }

  /** Returns whether the server has answered. */
  private async queryPaidOrders(afterPay: boolean): Promise<boolean> {
    while (this.running) await this.running;
    if (this.isClosed) return false;
    // Never by an order's id: only the whole list tells which orders are finished.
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
    ordersFound.emit(reply.orders);
    return true;
  }
}
