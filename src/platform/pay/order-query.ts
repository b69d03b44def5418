import { timers } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { ask, whileWaiting } from './place-order';
import { ordersFound } from './ports';

/** Seconds before each request of a poll: a channel tells the server a moment after the player. */
export const pollWaits = { usual: [0, 1, 2, 3], nativeH5: [0, 0.25, 0.5, 0.75, 1] } as const;

/** Seconds between queries while something may be owed and the server can't be reached. */
const RETRY = 10;

/**
 * Asks the server for paid orders. One request runs at a time, so lists arrive in the order in
 * which the server made them: fulfilment relies on that to forget finished orders.
 */
export class OrderQuery {
  private running: Promise<unknown> | null = null;
  private retry = 0;
  private isClosed = false;

  /** Dropped while another one runs. */
  async once(): Promise<void> {
    if (!this.running) await this.search(false);
  }

  /** After a payment, behind the loading indicator. Returns whether an order was found. */
  poll(waits: readonly number[]): Promise<boolean> {
    return whileWaiting(this.searchUntilFound(waits));
  }

  /** Goes on asking in the background until the server has answered. */
  insist(): void {
    timers.cancel(this.retry);
    if (this.isClosed) return;
    this.retry = timers.delay(RETRY, async () => {
      if ((await this.search(false)) === null) this.insist();
    });
  }

  close(): void {
    this.isClosed = true;
    timers.cancel(this.retry);
  }

  private async searchUntilFound(waits: readonly number[]): Promise<boolean> {
    for (const wait of waits) {
      if (wait > 0) await timers.sleep(wait);
      if (await this.search(true)) return true;
    }
    this.insist();
    return false;
  }

  /** Returns how many orders are open, or null without an answer. */
  private async search(afterPay: boolean): Promise<number | null> {
    while (this.running) await this.running;
    if (this.isClosed) return null;
    // Never by an order's id: only the whole list tells which orders are finished.
    const query = pbMsg.NcIapSearchBillOrder.create({ afterPay });
    const asking = ask(pbMsg.EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, query);
    this.running = asking;
    const found = (await asking)?.takeResponsePart(pbMsg.NsIapSearchBillOrder);
    this.running = null;
    if (!found?.isSuccess || this.isClosed) return null;
    ordersFound.emit(found.content.orders);
    return found.content.orders.length;
  }
}
