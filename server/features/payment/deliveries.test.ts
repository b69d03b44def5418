/*
 * Checks which delivered orders go back to `paid` when the player's record doesn't list them as
 * granted.
 */
import { expect, test } from 'vitest';
import { range } from '../../../src/core/collections';
import { recordDelivery, reopenLostOrders, wasDelivered } from './deliveries';
import type { OrderBook } from './order-book';

const order = { orderId: '1', pointType: 1, payType: 1, pid: '1', amount: 600, rewards: [] };

test('an order whose goods are missing in the record is opened again, but only once', () => {
  const book: OrderBook = { placed: 1, unpaid: [], paid: [], total: 0 };
  expect(wasDelivered(book, order)).toBe(false);
  recordDelivery(book, order);
  expect([reopenLostOrders(book, ['1']), book.paid]).toEqual([false, []]);
  expect([reopenLostOrders(book, ['2']), book.paid]).toEqual([true, [order]]);
  // The list is empty, but order 1 is already in `paid`, so it isn't added twice.
  expect([reopenLostOrders(book, []), book.paid]).toEqual([false, [order]]);
  // Reopening keeps the delivery entry, by which `finishOrder` avoids adding the amount to the
  // total again.
  expect(wasDelivered(book, order)).toBe(true);
});

test("orders that a full record no longer lists don't count as lost, even if a restored order book still has them", () => {
  const book: OrderBook = { placed: 200, unpaid: [], paid: [], total: 0 };
  for (const id of ['1', '2', '150', '151']) recordDelivery(book, { ...order, orderId: id });
  const latest = range(101, 201).map(String);
  expect([reopenLostOrders(book, latest), book.paid]).toEqual([false, []]);
  // Adding 201 keeps the list full. The search starts at 150, the first delivery still listed, so
  // 1 and 2 are skipped and only 151 is lost.
  expect(reopenLostOrders(book, latest.filter((id) => id !== '151').concat('201'))).toBe(true);
  expect(book.paid.map(({ orderId }) => orderId)).toEqual(['151']);
});
