import { expect, test } from 'vitest';
import { continueTrail } from '../../../src/player/record-trail';
import { noteDelivery, reopenLost } from './deliveries';
import type { OrderBook } from './order-book';

const order = { orderId: '1', pointType: 1, payType: 1, pid: '1', amount: 600, rewards: [] };

const bought = (): OrderBook => {
  const book = { placed: 1, unpaid: [], paid: [], total: 0 };
  noteDelivery(book, order, { saved: 50, trail: 'tablet phone:40' });
  return book;
};

/** As the trail says after these devices have gone on with the copy, one after the other. */
const playedOn = (count: number) => {
  let trail = 'tablet phone:40';
  for (let device = 0; device < count; device++) {
    trail = continueTrail({ saved: 51 + device, trail }, `browser${device}`);
  }
  return trail;
};

test.each([
  ['the same copy', 60, 'tablet phone:40', false],
  ['gone on with elsewhere', 60, 'phone tablet:55', false],
  ['another copy', 60, 'phone', true],
  ['one from before the purchase', 60, 'phone tablet:45', true],
  ['another copy, after many other phones', 60, 'phone g:9 f:8 e:7 d:6 c:5 b:4 a:3', true],
  ['on a few more devices', 90, playedOn(3), false],
  ['on more devices than are known', 90, playedOn(20), false],
])('goods bought on the tablet and a record that is %s', (_, saved, trail, isLost) => {
  const book = bought();
  expect(reopenLost(book, { saved, trail })).toBe(isLost);
  expect(book.paid).toEqual(isLost ? [order] : []);
  expect(reopenLost(book, { saved, trail })).toBe(false);
});

test('an order stays closed that both copies have granted', () => {
  const book = bought();
  reopenLost(book, { saved: 60, trail: 'phone' }, ['1']);
  reopenLost(book, { saved: 61, trail: 'phone' });
  expect(book.paid).toEqual([]);
});
