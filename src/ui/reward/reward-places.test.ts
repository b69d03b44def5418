import { expect, test } from 'vitest';
import { rewardPlaces } from './reward-places';

test.each([1, 1.55])(
  'no reward covers another if each is %d times as high as it is wide',
  (tallness) => {
    for (let count = 1; count <= 24; count++) {
      const places = rewardPlaces(count, tallness);
      for (const [index, { x, y, size }] of places.entries()) {
        for (const other of places.slice(index + 1)) {
          const isBeside = Math.abs(x - other.x) >= size;
          const isAbove = Math.abs(y - other.y) >= size * tallness;
          expect(isBeside || isAbove, `${count} rewards`).toBe(true);
        }
      }
    }
  },
);
