import { expect, test } from 'vitest';
import { energy, minutesOfRooms, tapsPerMinute } from './balance';
import { resource } from './kinds';
import { levels } from './levels';
import { mainItems } from './main-items';
import { tapsUntil } from './order-cost';
import { orders, storyOrders } from './orders';
import { roomTables } from './rooms';

/** Taps that a player has spent when the orders have paid so many stars. */
function tapsFor(stars: number): number {
  let paid = 0;
  const place = storyOrders.findIndex((_, index) => {
    paid += orders.mainTasks[index]?.rewardMagicnum ?? 0;
    return paid >= stars;
  });
  return tapsUntil(storyOrders)[place] ?? Number.POSITIVE_INFINITY;
}

const sum = (numbers: readonly number[]) => numbers.reduce((total, one) => total + one, 0);

/** Stars for this room and all before it. */
const starsUntil = (room: number): number => {
  const ids = roomTables.lockAreas.slice(0, room + 1).map(({ id }) => Number(id));
  const objects = roomTables.scenes.filter(({ belongArea }) => ids.includes(belongArea));
  return sum(objects.map(({ unlockMagicnum }) => unlockMagicnum));
};

test.each(minutesOfRooms.map((minutes, room) => [room + 1, minutes, room] as const))(
  'room %i takes about %i minutes',
  (_, minutes, room) => {
    const taps = tapsFor(starsUntil(room)) - (room > 0 ? tapsFor(starsUntil(room - 1)) : 0);
    const real = taps / tapsPerMinute;
    expect(real).toBeGreaterThan(minutes * 0.8);
    expect(real).toBeLessThan(minutes * 1.2);
  },
);

test('the first room is done at one sitting, without waiting for energy', () => {
  const worth = new Map(
    mainItems.mergeItems
      .filter(({ useRestype }) => useRestype === resource.power)
      .map(({ id, useResnum }) => [id, useResnum ?? 0]),
  );
  const reached = levels.levels.filter(
    (_, index) => sum(levels.levels.slice(0, index + 1).map((row) => row.needxp)) <= starsUntil(0),
  );
  const gifts = reached.flatMap(({ reward }) => reward.map((item) => worth.get(item) ?? 0));
  const minutes = minutesOfRooms[0];
  // The first refill is free.
  const had = energy.atStart + energy.refill + minutes * energy.perMinute + sum(gifts);
  expect(had).toBeGreaterThan(tapsFor(starsUntil(0)));
});

test('after two orders the first thing can be built', () => {
  const [first, second] = orders.mainTasks.map(({ rewardMagicnum }) => rewardMagicnum);
  const price = roomTables.scenes[0]?.unlockMagicnum ?? 0;
  expect(first).toBeLessThan(price);
  expect((first ?? 0) + (second ?? 0)).toBeGreaterThanOrEqual(price);
});
