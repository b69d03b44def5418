import { bubble, celesta } from '../../../../sounds/instruments';
import { run } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** A butterfly or a balloon reaches its card. */
export const payloadAdded: Sound = {
  notes: [...run(bubble, [7], 0), ...run(celesta, [12], 0, { volume: 0.4 })],
  peak: 0.26,
};
