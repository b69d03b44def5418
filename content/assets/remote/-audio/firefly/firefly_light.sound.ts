import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a bottle is full of fireflies. */
export const bottleLights: Sound = {
  notes: noteRun(celesta, [7, 9, 10, 12], 0.06),
  room: 0.35,
  peak: 0.4,
};
