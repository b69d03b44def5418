import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the player's ship crosses the finish line. */
export const shipArrives: Sound = {
  notes: noteRun(celesta, [5, 7, 8, 10], 0.07),
  room: 0.3,
  peak: 0.45,
};
