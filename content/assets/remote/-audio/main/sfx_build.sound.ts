import { bass, knock, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when an object is built: three strokes of a wooden hammer. */
export const buildSound: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 'C4', volume: 0.8 },
    { on: knock, at: 0.13, pitch: 'C4', volume: 0.7 },
    { on: knock, at: 0.26, pitch: 'F4', volume: 1 },
    { on: bass, at: 0.4, pitch: 'F3', volume: 0.6 },
    ...noteRun(marimba, [5, 7, 10], 0.06, { at: 0.4 }),
  ],
  room: 0.16,
  peak: 0.5,
};
