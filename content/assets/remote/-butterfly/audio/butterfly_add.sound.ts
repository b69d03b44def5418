import { bubble, celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a butterfly or a balloon reaches its card in the order strip. */
export const payloadAdded: Sound = {
  notes: [...noteRun(bubble, [7], 0), ...noteRun(celesta, [12], 0, { volume: 0.4 })],
  peak: 0.26,
};
