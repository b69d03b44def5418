import { bass, celesta, marimba, zither } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the player reaches a new level: a long rising melody, and then a full chord. */
export const levelUp: Sound = {
  notes: [
    { on: bass, at: 0, pitch: 'F2', volume: 0.8 },
    ...noteRun(marimba, [0, 2, 3, 5], 0.09),
    { on: bass, at: 0.4, pitch: 'Bb2', volume: 0.8 },
    ...noteRun(marimba, [4, 5, 7, 9], 0.09, { at: 0.4 }),
    { on: bass, at: 0.84, pitch: 'F2', volume: 1 },
    ...noteRun(zither, [5, 7, 8, 10], 0.025, { at: 0.84, volume: 0.6 }),
    ...noteRun(celesta, [10, 12, 13, 15], 0.08, { at: 0.9, volume: 0.45 }),
  ],
  room: 0.28,
  peak: 0.52,
};
