import { knock } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a chest that has just landed rattles. */
export const chestRattles: Sound = {
  notes: noteRun(knock, [6, 5, 6, 5, 7, 6], 0.05),
  room: 0.08,
  peak: 0.2,
};
