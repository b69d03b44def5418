import { celesta, shaker } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the player gains time or speeds something up. It sounds like a hurried clock. */
export const extraTime: Sound = {
  notes: [
    ...noteRun(shaker, [0, 0, 0, 0, 0, 0], 0.06, { volume: 0.25 }),
    ...noteRun(celesta, [5, 7, 8, 10], 0.07, { at: 0.1, volume: 0.6 }),
  ],
  room: 0.14,
  peak: 0.36,
};
