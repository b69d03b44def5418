import { celesta, knock } from '../../../../sounds/instruments';
import { run } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** A piece snaps in. */
export const pieceSnaps: Sound = {
  notes: [...run(knock, [5, 7], 0.04), ...run(celesta, [10], 0, { at: 0.06 })],
  peak: 0.4,
};
