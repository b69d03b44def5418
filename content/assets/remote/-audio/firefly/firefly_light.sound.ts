import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** A bottle is full. */
export const bottleLights: Sound = {
  notes: noteRun(celesta, [7, 9, 10, 12], 0.06),
  room: 0.35,
  peak: 0.4,
};
