import { TickManager } from '../../core/tick-manager';
import { clock, timers } from '../../engine';
import { PlayerPrefs } from '../../player/player-prefs';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { ordersFound } from './ports';

/** Seconds before each request of a poll: a channel tells the server a moment after the player. */
export const pollWaits = { usual: [0, 1, 2, 3], nativeH5: [0, 0.25, 0.5, 0.75, 1] } as const;

/** Seconds between queries while something may be owed and the server can't be reached. */
const RETRY = 10;
/** For so long after a payment its order may still come: a channel can take minutes to tell the server. */
const SLOWEST_CHANNEL = 600;
/** When the latest payment began, for the next start. */
const BEGUN_KEY = 'pay/begun';

/**
 * Asks the server for paid orders. One request runs at a time, so lists arrive in the order in
 * which the server made them: fulfilment relies on that to forget finished orders.
 */
export class OrderQuery {
  /** The goods of all orders that the server has told of in this game, by the orders' ids. */
  private readonly known = new Map<string, string>();
  /** How many of them were known when the latest payment began. */
  private earlier = 0;
  private running: Promise<unknown> | null = null;
  private retry = 0;
  private lastPayment = Number.NEGATIVE_INFINITY;
  /** Who waits for an order, by the good. */
  private readonly waiting = new Map<string, () => void>();
  private isClosed = false;
  /** The player has opened the game elsewhere: the server tells this session nothing more. */
  private isThrownOut = false;

  beginPayment(): void {
    this.earlier = this.known.size;
    PlayerPrefs.setInt(BEGUN_KEY, TickManager.timestamp);
  }

  /** At the game's start: the system may have ended the last one while its player paid in another app. */
  resume(): void {
    const age = TickManager.timestamp - PlayerPrefs.getInt(BEGUN_KEY, 0);
    if (age < SLOWEST_CHANNEL) this.awaitOrder();
  }

  /** An order has come since the latest payment began; where a good is named, one for that. */
  hasFound(pid?: string): boolean {
    const found = [...this.known.values()].slice(this.earlier);
    return pid === undefined ? found.length > 0 : found.includes(pid);
  }

  /** Dropped while another one runs. */
  async once(): Promise<void> {
    if (!this.running) await this.search(false);
  }

  /** After a payment. Returns whether its order was found, whichever query has found it. */
  async poll(waits: readonly number[], pid?: string): Promise<boolean> {
    for (const wait of waits) {
      if (wait > 0) await timers.sleep(wait);
      await this.search(true);
      if (this.hasFound(pid)) return true;
      if (this.isThrownOut) break;
    }
    this.awaitOrder();
    return false;
  }

  /** Settles when there is a new order for that good. */
  untilFound(pid: string): Promise<void> {
    this.awaitOrder();
    return new Promise((resolve) => this.waiting.set(pid, resolve));
  }

  /** A payment may be on its way: the game looks for its order, ever more seldom. */
  awaitOrder(): void {
    this.lastPayment = clock.time;
    this.insist();
  }

  /** Goes on asking in the background until the server has answered, and no order is awaited any more. */
  insist(pause = RETRY): void {
    timers.cancel(this.retry);
    if (this.isClosed) return;
    this.retry = timers.delay(pause, async () => {
      const hasAnswered = await this.search(false);
      const waited = clock.time - this.lastPayment;
      if (!hasAnswered) this.insist();
      else if (waited < SLOWEST_CHANNEL) this.insist(Math.max(RETRY, waited));
    });
  }

  close(): void {
    this.isClosed = true;
    timers.cancel(this.retry);
  }

  /** Returns whether the server has answered. */
  private async search(afterPay: boolean): Promise<boolean> {
    while (this.running) await this.running;
    if (this.isClosed) return false;
    // Never by an order's id: only the whole list tells which orders are finished.
    const query = pbMsg.NcIapSearchBillOrder.create({ afterPay });
    const asking = askServer(query, pbMsg.NsIapSearchBillOrder);
    this.running = asking;
    const { reply, code } = await asking;
    this.running = null;
    this.isThrownOut = code === pbMsg.EnCode.CODE_INVALID_TOKEN;
    if (!reply || this.isClosed) return false;
    for (const { orderId, pid } of reply.orders) {
      if (this.known.has(orderId)) continue;
      this.known.set(orderId, pid);
      this.waiting.get(pid)?.();
      this.waiting.delete(pid);
    }
    ordersFound.emit(reply.orders);
    return true;
  }
}
