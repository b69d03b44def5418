import { celesta, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the player has cooked a dish for the first time. */
export const newDish: Sound = {
  notes: [
    ...noteRun(marimba, [5, 8], 0.1),
    ...noteRun(celesta, [10, 8, 10], 0.1, { at: 0.2, volume: 0.5 }),
  ],
  room: 0.16,
  peak: 0.45,
};
