import { celesta, knock } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a merge gives a hammer. */
export const hammerComes: Sound = {
  notes: [
    ...noteRun(knock, [3, 5], 0.08),
    ...noteRun(celesta, [9, 12], 0.07, { at: 0.16, volume: 0.5 }),
  ],
  room: 0.18,
  peak: 0.38,
};
