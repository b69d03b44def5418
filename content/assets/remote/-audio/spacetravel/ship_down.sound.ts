import { bubble } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the ships gather at the start. */
export const shipsGather: Sound = {
  notes: noteRun(bubble, [9, 7, 5, 4, 2], 0.06),
  room: 0.3,
  peak: 0.4,
};
