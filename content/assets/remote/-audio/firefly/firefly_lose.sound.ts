import { bubble } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a firefly escapes because no bottle has room for it. */
export const fireflyEscapes: Sound = {
  notes: noteRun(bubble, [8, 5], 0.09),
  room: 0.35,
  peak: 0.2,
};
