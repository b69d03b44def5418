import { bass, celesta, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a reward is shown. */
export const rewardSound: Sound = {
  notes: [
    { on: bass, at: 0, pitch: 'D3', volume: 0.6 },
    ...noteRun(marimba, [4, 5, 7, 9], 0.06, { volume: 0.7 }),
    ...noteRun(celesta, [9, 10, 12, 14], 0.07, { at: 0.22, volume: 0.5 }),
  ],
  room: 0.24,
  peak: 0.48,
};
