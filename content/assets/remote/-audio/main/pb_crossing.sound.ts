import { zither } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the light moves on to the next level of a pass. */
export const passLightMovesSound: Sound = {
  notes: noteRun(zither, [3, 5, 7, 8], 0.03, { volume: 0.5 }),
  room: 0.18,
  peak: 0.28,
};
