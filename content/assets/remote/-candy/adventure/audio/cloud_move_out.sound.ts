import { celesta } from '../../../../../sounds/instruments';
import { noteRun } from '../../../../../sounds/phrases';
import type { Sound } from '../../../../../sounds/sound';

/** Plays when the curtain of candyfloss opens. */
export const cloudsPart: Sound = {
  notes: noteRun(celesta, [5, 7, 9, 10], 0.06),
  room: 0.3,
  peak: 0.28,
};
