import { REMEMBERED_ORDERS } from '../../../src/store/fulfilment/remembered-orders';
import type { Order, OrderBook } from './order-book';

/**
 * Number of a player's latest orders that can be delivered again if their goods get lost. The
 * player's record remembers even more orders, so it shows for each of these whether its goods have
 * arrived.
 */
const KEPT_DELIVERIES = 50;

/**
 * Whether the game has already delivered the order. The goods may be in another copy of the
 * player's record.
 */
export const wasDelivered = ({ delivered = [] }: OrderBook, { orderId }: Order): boolean =>
  delivered.some((one) => one.orderId === orderId);

export function recordDelivery(book: OrderBook, order: Order): void {
  const { delivered = [] } = book;
  const others = delivered.filter(({ orderId }) => orderId !== order.orderId);
  book.delivered = [...others, order].slice(-KEPT_DELIVERIES);
}

/**
 * Opens orders again whose goods are missing in the record. That happens when a player has
 * continued with two copies of the record, and one copy has replaced the other. `granted` lists the
 * orders whose goods are in the remaining copy. Returns whether an order was opened again.
 */
export function reopenLostOrders(book: OrderBook, granted: readonly string[]): boolean {
  const known = new Set([...granted, ...book.paid.map(({ orderId }) => orderId)]);
  const delivered = book.delivered ?? [];
  // A full `granted` list has dropped its oldest orders, so deliveries from before that time don't
  // count as lost. The order book can contain such old deliveries after it was restored from a
  // backup.
  const isFull = granted.length >= REMEMBERED_ORDERS;
  const first = isFull ? delivered.findIndex(({ orderId }) => granted.includes(orderId)) : 0;
  const lost = first < 0 ? [] : delivered.slice(first).filter(({ orderId }) => !known.has(orderId));
  book.paid.push(...lost);
  return lost.length > 0;
}
