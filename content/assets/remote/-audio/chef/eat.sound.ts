import { bubble, knock } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the player uses up leftovers from the kitchen: two bites and a gulp. */
export const eating: Sound = {
  notes: [...noteRun(knock, [1, 0], 0.12), ...noteRun(bubble, [-2], 0, { at: 0.28 })],
  peak: 0.4,
};
