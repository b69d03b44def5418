import { bubble } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** The giggle of the workshop's fairy. */
export const giggle: Sound = {
  notes: noteRun(bubble, [10, 12, 11, 13, 12], 0.07),
  room: 0.15,
  peak: 0.3,
};
