import { celesta, whoosh } from '../../../../../sounds/instruments';
import { noteRun } from '../../../../../sounds/phrases';
import type { Sound } from '../../../../../sounds/sound';

/** Plays when the curtain of candyfloss closes. */
export const cloudsClose: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 0, volume: 0.7 },
    ...noteRun(celesta, [7, 5], 0.08, { volume: 0.4 }),
  ],
  room: 0.3,
  peak: 0.25,
};
