import { expect, test } from 'vitest';
import { type LevelRow, PassLevels } from './pass-levels';

const row = (bpPoint: number, index: number, pointLoop = 0): LevelRow => ({
  id: `row${index}`,
  bpPoint,
  normalGift: 10 + index,
  xiaokelaoGift: 0,
  kelaoGift: 0,
  pointLoop,
  unlockDiamond: 0,
});

/**
 * Creates three fixed levels, followed by a row that repeats without end (the loop row) unless
 * `loop` is null.
 */
const levelsWith = (loop: number | null) =>
  new PassLevels([
    row(0, 0),
    row(400, 1),
    row(1000, 2),
    ...(loop === null ? [] : [row(loop, 3, 1)]),
  ]);

test.each([
  // Points of the loop row, the player's points, expected level, expected rows.
  [1400, 0, 1, 4],
  [1400, 399, 1, 4],
  [1400, 400, 2, 5],
  [1400, 1400, 4, 7],
  [1400, 1799, 4, 7],
  [1400, 1800, 5, 8],
  [1400, 41_000, 103, 106],
  [1000, 1599, 4, 7],
  [1000, 1600, 5, 8],
  [null, 41_000, 3, 3],
])(
  'with a loop row at %s, %i points reach level %i, and the list has %i rows',
  (loop, points, level, count) => {
    const levels = levelsWith(loop);
    expect([levels.levelFor(points), levels.shownRowCount(level)]).toEqual([level, count]);
  },
);

test('endless levels repeat the loop row under stable ids, and a level never falls', () => {
  const levels = levelsWith(1400);
  expect(levels.tableOrEndlessRowAt(5)).toMatchObject({
    id: '440007_5',
    bpPoint: 2200,
    normalGift: 13,
  });
  expect(levels.levelFor(0, 3)).toBe(3);
});
