import { bass, celesta, knock, marimba, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the lid of a chest jumps open and light comes out. */
export const chestOpen: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 'D3', volume: 1 },
    { on: whoosh, at: 0.03, pitch: 0, volume: 0.5 },
    { on: bass, at: 0.1, pitch: 'Bb2', volume: 0.7 },
    ...noteRun(marimba, [2, 4, 5, 7], 0.05, { at: 0.1 }),
    ...noteRun(celesta, [7, 9, 10, 12, 14], 0.06, { at: 0.28, volume: 0.4 }),
  ],
  room: 0.26,
  peak: 0.5,
};
