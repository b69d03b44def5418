import { bubble, celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** A short chime, such as when a reward of a pass is ticked off. */
export const passChimeSound: Sound = {
  notes: [...noteRun(bubble, [5], 0), ...noteRun(celesta, [10, 13], 0.07, { at: 0.04 })],
  room: 0.18,
  peak: 0.44,
};
