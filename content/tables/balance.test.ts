/*
 * Keeps the first scene's price above the first order's reward, but within the first two rewards
 * together.
 */
import { expect, test } from 'vitest';
import { orders } from './orders';
import { roomTables } from './rooms';

test('after two orders the first thing can be built', () => {
  const [first, second] = orders.mainTasks.map(({ rewardMagicnum }) => rewardMagicnum);
  // With no scene the price is 0, so a reward of 0 or more fails the next check.
  const price = roomTables.scenes[0]?.unlockMagicnum ?? 0;
  expect(first).toBeLessThan(price);
  expect((first ?? 0) + (second ?? 0)).toBeGreaterThanOrEqual(price);
});
