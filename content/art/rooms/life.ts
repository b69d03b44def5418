import type { BoneKeys } from '../../../src/engine/assets/format';
import { smoothKeys } from './parts';
import type { Part } from './room-art';

/* How the parts of a room appear, and how they move afterwards. Each motion ends as it began. */

type Manner = Pick<Part, 'comes' | 'life'>;

export const falls: Manner = { comes: 'falling' };

/** For things that hang from their origin: they swing by this angle. */
export const swings = (degrees: number): Manner => ({
  comes: 'down',
  life: { angle: smoothKeys(4, 0, degrees, -degrees * 0.8, degrees * 0.5, 0) },
});

/** For things that grow from their origin: they lean in the wind by this angle. */
export const sways = (degrees: number): Manner => ({
  life: { angle: smoothKeys(4, 0, degrees, -degrees * 0.6, 0) },
});

export const floats = (rise: number, degrees = 0): Manner => ({
  comes: 'falling',
  life: { y: smoothKeys(4, 0, rise, 0, rise, 0), angle: smoothKeys(4, 0, degrees, 0, -degrees, 0) },
});

export const twinkles = (dimmest: number): Manner => ({
  comes: 'light',
  life: { opacity: smoothKeys(4, 255, dimmest, 255, 255, dimmest, 255) },
});

/**
 * Motion for steam, notes and petals: after `start` seconds, they fade in, rise by `rise` (or fall
 * if it is negative), and fade out again.
 */
export const drifts = (start: number, rise: number): Manner & { extra: true } => {
  const life: BoneKeys = {
    opacity: [
      [start, 0, 'sineOut'],
      [start + 0.8, 240, 'sineInOut'],
      [start + 2.6, 0],
    ],
    y: [
      [start, 0],
      [start + 2.6, rise],
    ],
  };
  return { comes: 'light', extra: true, life };
};
