import { celesta, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a level of a pass lights up. */
export const passLevelUpSound: Sound = {
  notes: [...noteRun(marimba, [5, 7, 10], 0.03), ...noteRun(celesta, [12], 0, { at: 0.1 })],
  room: 0.18,
  peak: 0.48,
};
