import { marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays while the progress bar of a pass moves to the next level. */
export const passProgressSound: Sound = {
  notes: noteRun(marimba, [0, 1, 2, 3, 4, 5, 6], 0.07, { volume: 0.6 }),
  room: 0.18,
  peak: 0.36,
};
