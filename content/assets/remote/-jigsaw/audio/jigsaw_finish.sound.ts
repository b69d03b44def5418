/*
 * A marimba run leads into a higher celesta run at 0.4, one 0.1 gap after the fourth marimba note.
 */
import { celesta, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

export const pictureFinished: Sound = {
  notes: [
    ...noteRun(marimba, [0, 2, 3, 5], 0.1),
    ...noteRun(celesta, [7, 8, 10, 12], 0.09, { at: 0.4 }),
  ],
  room: 0.25,
  peak: 0.5,
};
