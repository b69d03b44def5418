import { callSafely, clock, timers } from '../../engine';
import type { Context } from './context';

/** These times are in seconds. */
const WAIT_INTERVAL = 1;
const WATCH_INTERVAL = 5;
const WATCH_PERIOD = 600;

export interface OrderStatus {
  readonly orderId: string;
  readonly paid: boolean;
  /** Whether the game's server was told of the payment. */
  readonly notified: boolean;
}

interface StatusReply {
  readonly orders?: readonly { order_id: string; paid?: boolean; notified?: boolean }[];
}

/** Asks the service for the state of orders. It polls only while there are orders to watch. */
export class Orders {
  onNotified: ((status: OrderStatus) => void) | null = null;
  /** The time until which each order is watched, by order id. */
  private readonly watched = new Map<string, number>();
  private isPolling = false;

  constructor(private readonly sdk: Context) {}

  async batchOrderStatus(orderIds: readonly string[]): Promise<OrderStatus[]> {
    this.sdk.requireLogin();
    const { orders = [] } = await this.sdk.post<StatusReply>('/plat/v1/pay/order-status', {
      order_ids: orderIds,
    });
    return orderIds.map((orderId) => {
      const { paid = false, notified = false } =
        orders.find((order) => order.order_id === orderId) ?? {};
      return { orderId, paid, notified };
    });
  }

  async orderStatus(orderId: string): Promise<OrderStatus> {
    const [status] = await this.batchOrderStatus([orderId]);
    return status as OrderStatus;
  }

  /**
   * Waits until the game's server was told of the payment, or until the time is over. Failed
   * requests are ignored, except for the last one after that time: its error is thrown.
   */
  async waitUntilGameServerNotified(orderId: string, waitSeconds: number): Promise<OrderStatus> {
    const end = clock.time + waitSeconds;
    while (clock.time < end) {
      const status = await this.orderStatus(orderId).catch(() => null);
      if (status?.notified) return status;
      await timers.sleep(WAIT_INTERVAL);
    }
    return this.orderStatus(orderId);
  }

  watchOrder(orderId: string): void {
    this.watched.set(orderId, clock.time + WATCH_PERIOD);
    if (!this.isPolling) void this.pollUntilNoneWatched();
  }

  private async pollUntilNoneWatched(): Promise<void> {
    this.isPolling = true;
    while (this.watched.size > 0) {
      await timers.sleep(WATCH_INTERVAL);
      if (this.onNotified) await this.checkWatchedOrders();
      for (const [orderId, end] of this.watched) if (clock.time > end) this.watched.delete(orderId);
    }
    this.isPolling = false;
  }

  private async checkWatchedOrders(): Promise<void> {
    const statuses = await this.batchOrderStatus([...this.watched.keys()]).catch(() => []);
    for (const status of statuses) {
      if (!status.notified && !(status.paid && this.sdk.settings.orderWatchPaid)) continue;
      this.watched.delete(status.orderId);
      callSafely('An order handler', () => this.onNotified?.(status));
    }
  }
}
