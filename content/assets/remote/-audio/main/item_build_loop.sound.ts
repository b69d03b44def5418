import { brush, knock } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays while smoke hides the place of a new object. */
export const buildingSound: Sound = {
  notes: [
    ...noteRun(knock, [2, 3, 2, 5], 0.2, { volume: 0.7 }),
    ...noteRun(brush, [0, 0, 0, 0], 0.2, { at: 0.1, volume: 0.2 }),
  ],
  room: 0.08,
  peak: 0.34,
};
