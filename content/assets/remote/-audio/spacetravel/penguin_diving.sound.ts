import { marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a rival overtakes the player. */
export const overtaken: Sound = {
  notes: noteRun(marimba, [4, 2], 0.09),
  room: 0.3,
  peak: 0.3,
};
