import { REMEMBERED_ORDERS } from '../../../src/store/fulfilment/remembered-orders';
import { isStoreCard } from '../store-cards';
import type { Order, OrderBook } from './order-book';

/** So many orders are delivered again if their goods get lost. The record remembers more. */
const KEPT_DELIVERIES = 50;

/** Returns whether the order was delivered before, into another copy of the record. */
export function recordDelivery(book: OrderBook, order: Order): boolean {
  // The server keeps the cards itself, whatever becomes of the record.
  if (order.rewards.some(({ itemId }) => isStoreCard(itemId))) return false;
  const { delivered = [] } = book;
  const others = delivered.filter(({ orderId }) => orderId !== order.orderId);
  book.delivered = [...others, order].slice(-KEPT_DELIVERIES);
  return others.length < delivered.length;
}

/**
 * Where a player went on with two copies of the record, one has given way to the other, with what was
 * paid for in it. `granted` are the orders whose goods are in the copy that stays: all others are open
 * again. Returns whether there were any.
 */
export function reopenLostOrders(book: OrderBook, granted: readonly string[]): boolean {
  const known = new Set([...granted, ...book.paid.map(({ orderId }) => orderId)]);
  const delivered = book.delivered ?? [];
  // A full record has forgotten what came before all that it names. A restored book may go further back.
  const isFull = granted.length >= REMEMBERED_ORDERS;
  const first = isFull ? delivered.findIndex(({ orderId }) => granted.includes(orderId)) : 0;
  const lost = first < 0 ? [] : delivered.slice(first).filter(({ orderId }) => !known.has(orderId));
  book.paid.push(...lost);
  return lost.length > 0;
}
