import { celesta, marimba, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a new object appears in a room, and when the furniture of a finished room celebrates. */
export const roomCheers: Sound = {
  notes: [
    ...noteRun(whoosh, [0], 0, { volume: 0.4 }),
    ...noteRun(marimba, [0, 2, 3, 5], 0.07, { volume: 0.6 }),
    ...noteRun(celesta, [7, 8, 10, 12], 0.07, { at: 0.28 }),
  ],
  room: 0.22,
  peak: 0.42,
};
