import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** The bell that starts a shift. It sounds like a hand bell that is swung three times. */
export const shiftBell: Sound = {
  notes: noteRun(celesta, [10, 8, 10, 8, 10, 13], 0.11),
  room: 0.15,
  peak: 0.4,
};
