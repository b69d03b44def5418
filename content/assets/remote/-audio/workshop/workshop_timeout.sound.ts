import { celesta, knock } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a shift is almost over: a ticking clock, and a short ring. */
export const lastSeconds: Sound = {
  notes: [
    ...noteRun(knock, [7, 4, 7, 4], 0.2),
    ...noteRun(celesta, [11, 11, 11], 0.06, { at: 0.8 }),
  ],
  room: 0.15,
  peak: 0.35,
};
