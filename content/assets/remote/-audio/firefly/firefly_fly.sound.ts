import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Comes with every third tap, so it is soft. */
export const fireflyFlies: Sound = {
  notes: noteRun(celesta, [10, 12], 0.06),
  room: 0.35,
  peak: 0.2,
};
