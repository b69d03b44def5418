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

/** Three fixed rows, and a loop row unless it is null. */
const levelsWith = (loop: number | null) =>
  new PassLevels([
    row(0, 0),
    row(400, 1),
    row(1000, 2),
    ...(loop === null ? [] : [row(loop, 3, 1)]),
  ]);

test.each([
  // loop row, points, level, rows shown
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
])('with a loop row at %s, %i points reach level %i of %i rows', (loop, points, level, count) => {
  const levels = levelsWith(loop);
  expect([levels.levelFor(points), levels.rowCountAt(level)]).toEqual([level, count]);
});

test('loop rows repeat the loop row under ids that stay the same, and a level never falls', () => {
  const levels = levelsWith(1400);
  expect(levels.rowAt(5)).toMatchObject({ id: '440007_5', bpPoint: 2200, normalGift: 13 });
  expect(levels.levelFor(0, 3)).toBe(3);
});
