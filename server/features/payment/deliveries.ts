import { type Copy, lastDevice, mayInclude } from '../../../src/player/record-trail';
import { isStoreCard } from '../store-cards';
import type { Order, OrderBook } from './order-book';

/** A finished order, with the copies of the player's record that hold its goods. */
export interface Delivery {
  readonly order: Order;
  readonly copies: readonly Copy[];
}

/** So many orders are delivered again if their goods get lost. */
const KEPT = 20;

/** Returns whether the order was delivered before, into another copy. */
export function noteDelivery(book: OrderBook, order: Order, copy: Copy): boolean {
  const deliveries = book.deliveries ?? [];
  const earlier = deliveries.find((one) => one.order.orderId === order.orderId);
  // The server keeps the cards itself, whatever becomes of the record.
  if (order.rewards.some(({ itemId }) => isStoreCard(itemId))) return false;
  const copies = [...(earlier?.copies ?? []), { saved: copy.saved, trail: lastDevice(copy) }];
  const others = deliveries.filter((one) => one !== earlier);
  book.deliveries = [...others, { order, copies }].slice(-KEPT);
  return earlier !== undefined;
}

/**
 * Where a player went on with two copies of the record, one has given way to the other, with what was
 * paid for in it. Those orders are open again, but for the `granted`: the goods are in this copy as
 * well. Returns whether the book has changed.
 */
export function reopenLost(book: OrderBook, copy: Copy, granted: readonly string[] = []): boolean {
  const isOpen = ({ orderId }: Order) => book.paid.some((one) => one.orderId === orderId);
  // In doubt the goods are there: nobody gets them again for logging in on many devices.
  const mayHold = (part: Copy) => mayInclude(copy, part);
  const missing = (book.deliveries ?? []).filter(
    ({ order, copies }) => !isOpen(order) && !copies.some(mayHold),
  );
  for (const { order } of missing) {
    if (granted.includes(order.orderId)) noteDelivery(book, order, copy);
    else book.paid.push(order);
  }
  return missing.length > 0;
}
