import { celesta, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a rare butterfly or balloon appears. */
export const rareShown: Sound = {
  notes: [...noteRun(celesta, [5, 7, 9, 12, 14, 17], 0.06), ...noteRun(marimba, [5, 10], 0.3)],
  room: 0.3,
  peak: 0.44,
};
