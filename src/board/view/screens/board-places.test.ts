import { expect, test } from 'vitest';
import { placeBoard } from './board-places';

const board = { width: 730, height: 930 };
const [strip, bottom] = [288, 140];

test.each([
  ['a short phone or a tablet', 1334, 0, 0],
  ['a phone with a notch', 1624, 80, 40],
  ['a very long phone', 1750, 90, 60],
])('on %s nothing overlaps, and buttons stay large', (_, height, top, foot) => {
  const safeArea = { top, bottom: foot, left: 0, right: 0 };
  const places = placeBoard({ width: 750, height }, safeArea, board);
  const parts = [
    { ...places.strip, size: strip },
    { ...places.board, size: board.height },
    { ...places.bottom, size: bottom },
  ].map(({ y, scale, size }) => [y + (scale * size) / 2, y - (scale * size) / 2] as const);
  // Edges of all parts, from below the row of counters down to the lower edge of the screen.
  const edges = [height / 2 - top - 84, ...parts.flat(), -height / 2 + foot].map(Math.round);
  expect(edges).toEqual([...edges].sort((a, b) => b - a));
  expect(places.bottom.scale * 100).toBeGreaterThanOrEqual(88);
  expect(places.board.scale).toBeGreaterThan(0.85);
});
