import { bubble, celesta } from '../../../../sounds/instruments';
import { run } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** A reward is ticked off. */
export const blink: Sound = {
  notes: [...run(bubble, [5], 0), ...run(celesta, [10, 13], 0.07, { at: 0.04 })],
  room: 0.18,
  peak: 0.44,
};
