import { bass, marimba, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a chest drops onto the screen and bounces once. */
export const chestAppear: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 0, volume: 0.4 },
    { on: bass, at: 0.16, pitch: 'D3', volume: 1 },
    { on: bass, at: 0.34, pitch: 'D3', volume: 0.45 },
    ...noteRun(marimba, [4, 5, 7], 0.06, { at: 0.4, volume: 0.6 }),
  ],
  room: 0.18,
  peak: 0.46,
};
