import { celesta, whoosh, zither } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a binge of butterflies or balloons begins. */
export const bingeBeginsSound: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 440, volume: 0.5 },
    ...noteRun(zither, [0, 2, 4, 5, 7, 9, 10, 12], 0.05, { volume: 0.6 }),
    ...noteRun(celesta, [12, 10, 14, 12, 15], 0.1, { at: 0.45, volume: 0.5 }),
  ],
  room: 0.28,
  peak: 0.48,
};
