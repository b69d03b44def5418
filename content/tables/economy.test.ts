/*
 * Checks the finished tables against each other, so a change to a price, an order or a room that
 * upsets the pacing fails here. Experience is the common measure: the helpers add up what levels
 * need and what room objects give, and the tests compare both totals. Expected values come from
 * the tables where possible; level 46 and item 10004 are fixed here.
 */
import { expect, test } from 'vitest';
import { levels } from './levels';
import { goods } from './main-items';
import { offers } from './offers';
import { orders } from './orders';
import { roomTables } from './rooms';
import { tuning } from './tunables';

const sum = (numbers: readonly number[]): number => numbers.reduce((a, b) => a + b, 0);
/**
 * Row 0 holds the need of level 1, so reaching a level takes the rows before it: level 3 sums two
 * rows, and level 1 gives 0.
 */
const experienceUpTo = (level: number): number =>
  sum(levels.levels.slice(0, level - 1).map(({ needxp }) => needxp));
const experienceOf = (objects: typeof roomTables.scenes): number[] =>
  objects.map(({ xpreward }) => xpreward);

test('two orders pay for the first object, but one order does not', () => {
  const [first, second] = orders.mainTasks.map(({ rewardMagicnum }) => rewardMagicnum);
  // Without a first object the price falls back to 0, and the next expectation fails instead of
  // passing unnoticed.
  const price = roomTables.scenes[0]?.unlockMagicnum ?? 0;
  expect(first).toBeLessThan(price);
  expect((first ?? 0) + (second ?? 0)).toBeGreaterThanOrEqual(price);
});

test('the reward for reaching level 2 is the potted plant that the guide uses', () => {
  expect(levels.levels[0]?.reward[0]).toBe('10004');
});

test.each([2, 4])(
  'no object of the first room gives enough experience to skip level %i, which has a guide',
  (level) => {
    const firstRoom = roomTables.scenes.filter(({ belongArea }) => belongArea === 1060001);
    // Players reach level 2 while they build the first object of each line, and those are cheap.
    const near = level === 2 ? firstRoom.filter(({ unlockType }) => unlockType === '') : firstRoom;
    // The row at `level - 1` is the need for leaving that level. If level 1 needs 20 and level 2
    // needs 70, an object giving 69 lifts a player from 19 to 88, still short of the 90 for level
    // 3.
    expect(Math.max(...experienceOf(near))).toBeLessThan(levels.levels[level - 1]?.needxp ?? 0);
  },
);

test('players reach level 46 while they furnish the last room', () => {
  const { scenes } = roomTables;
  // The last row decides which room counts as the last one, so the order of `scenes` matters here.
  const earlier = scenes.filter(({ belongArea }) => belongArea !== scenes.at(-1)?.belongArea);
  expect(sum(experienceOf(earlier))).toBeLessThan(experienceUpTo(46));
  expect(sum(experienceOf(scenes))).toBeGreaterThanOrEqual(experienceUpTo(46));
});

test('the lifelong fund starts after the growth fund, and the rooms give enough experience for its last milestone', () => {
  const growth = offers.growFunds.map(({ growLevel }) => growLevel);
  const lifelong = offers.lifelongFunds.map(({ lifelongLevel }) => lifelongLevel);
  const opening = tuning.lifelongFundLevel;
  // This compares with the first row, not the smallest value, so the lowest milestone has to stay
  // first.
  expect(opening).toBe(lifelong[0]);
  expect(opening).toBeGreaterThan(Math.max(...growth));
  const experience = sum(experienceOf(roomTables.scenes));
  expect(experience).toBeGreaterThanOrEqual(experienceUpTo(Math.max(...lifelong)));
});

test('orders ask for all kinds of goods', () => {
  const wanted = new Set(orders.mainTasks.flatMap(({ taskItems }) => taskItems));
  // One wanted item is enough for a whole chain, whatever its level.
  const unwanted = goods.filter(({ items }) => !items.some(({ id }) => wanted.has(id)));
  expect(unwanted.map(({ group }) => group)).toEqual([]);
});
