/*
 * Checks the strip's layout arithmetic on plain sizes, without nodes. The table test lays out
 * mixes of parts in a window 750 wide, rebuilds boxes from the returned middles and compares them
 * in pairs. The other tests fix exact results.
 */
import { expect, test } from 'vitest';
import type { Size } from '../../engine';
import { type Column, layOutStrip, positionsInsideWindow } from './strip-layout';

const small = { width: 92, height: 100 };
const tall = { width: 150, height: 260 };
const card = { width: 196, height: 272 };

test.each<[string, Column<Size>[], Size[], Size[]]>([
  ['nothing but one card', [], [card], []],
  [
    'a tall entrance and a free place',
    [
      [small, small],
      [tall, null],
      [null, small],
    ],
    [card],
    [],
  ],
  ['everything at once', Array(9).fill([small, small]), Array(8).fill(card), [tall, small, small]],
])('%s: no part covers another or leaves the strip', (_, leading, cards, trailing) => {
  const layout = layOutStrip({ leading, cards, trailing }, 750);
  const isThere = <T>(part: T | null): part is T => part !== null;
  const sizes = [...leading.flat().filter(isThere), ...cards, ...trailing];
  const places = [...layout.leading.flat().filter(isThere), ...layout.cards, ...layout.trailing];
  // Sizes and places pair up by index, so both lists must drop empty places in the same order.
  const boxes = places.map((place, index) => ({ ...place, ...(sizes[index] ?? small) }));
  expect(boxes).toHaveLength(sizes.length);
  for (const [index, one] of boxes.entries()) {
    expect(one.x - one.width / 2).toBeGreaterThan(0);
    expect(one.x + one.width / 2).toBeLessThan(layout.width);
    for (const other of boxes.slice(0, index)) {
      const isRight = one.x - other.x > (one.width + other.width) / 2;
      // Stacked small views lie at y -68 and 56, and 124 apart exceeds their height of 100.
      const isAbove = one.x === other.x && one.y - other.y > (one.height + other.height) / 2;
      expect(isRight || isAbove).toBe(true);
    }
  }
});

test('three cards and two buttons fit on a phone', () => {
  // Needs 12 + 100 + 3 * 204 - 8 + 12 = 728, which leaves 22 spare.
  const content = { leading: [[small, small] as const], cards: [card, card, card], trailing: [] };
  expect(layOutStrip(content, 750).width).toBe(750);
});

test('pinned views move into the window side by side, and those that are already inside stay where they are', () => {
  const views = [100, 2000, 2200].map((x) => ({ x, width: 100 }));
  // Worked from the right: 750 - 12 - 50 = 688, then 688 - 50 - 8 - 50 = 580.
  expect(positionsInsideWindow(views, 750)).toEqual([100, 580, 688]);
});
