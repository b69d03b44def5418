import { celesta, knock } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a jigsaw piece snaps into its place. */
export const pieceSnaps: Sound = {
  notes: [...noteRun(knock, [5, 7], 0.04), ...noteRun(celesta, [10], 0, { at: 0.06 })],
  peak: 0.4,
};
