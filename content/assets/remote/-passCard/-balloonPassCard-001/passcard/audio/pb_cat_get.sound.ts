import { celesta, marimba } from '../../../../../../sounds/instruments';
import { noteRun } from '../../../../../../sounds/phrases';
import type { Sound } from '../../../../../../sounds/sound';

/** Plays when rewards land in the cat's basket. */
export const catGets: Sound = {
  notes: [...noteRun(marimba, [5, 9], 0.07), ...noteRun(celesta, [12, 15], 0.08, { at: 0.12 })],
  room: 0.2,
  peak: 0.42,
};
