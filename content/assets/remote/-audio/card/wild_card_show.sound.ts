import { celesta, zither } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/**
 * Plays when a card group is complete: a note for each card that appears, and a chime for the
 * title.
 */
export const groupComplete: Sound = {
  notes: [
    ...noteRun(zither, [0, 1, 2, 3, 4, 5, 6, 7], 0.05, { at: 0.4 }),
    ...noteRun(celesta, [10, 12, 13, 15], 0.07, { at: 0.9 }),
  ],
  room: 0.35,
  peak: 0.5,
};
