import { celesta, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the player occupies a room or reaches the castle. */
export const sweetWin: Sound = {
  notes: [
    ...noteRun(marimba, [0, 3, 5, 3, 5], 0.08),
    ...noteRun(celesta, [8, 10, 13], 0.09, { at: 0.4 }),
  ],
  room: 0.3,
  peak: 0.45,
};
