import { marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the player overtakes a rival. */
export const overtakes: Sound = {
  notes: noteRun(marimba, [5, 8], 0.07),
  room: 0.3,
  peak: 0.4,
};
