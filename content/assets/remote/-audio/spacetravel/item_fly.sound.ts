import { celesta, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the player claims the gifts of a stage. */
export const giftsTaken: Sound = {
  notes: [{ on: whoosh, at: 0, pitch: 0, volume: 0.7 }, ...noteRun(celesta, [7, 9], 0.06)],
  room: 0.3,
  peak: 0.35,
};
