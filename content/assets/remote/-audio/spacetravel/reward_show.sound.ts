import { celesta, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the gifts of a stage are ready to be claimed. */
export const giftsWait: Sound = {
  notes: [
    ...noteRun(marimba, [0, 2, 3, 5], 0.09),
    ...noteRun(celesta, [10, 12], 0.1, { at: 0.36 }),
  ],
  room: 0.3,
  peak: 0.45,
};
