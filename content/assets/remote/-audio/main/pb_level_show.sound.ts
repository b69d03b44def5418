import { celesta, marimba, zither } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays for celebrations, such as the last level of a pass. */
export const celebrationSound: Sound = {
  notes: [
    ...noteRun(marimba, [2, 5, 7], 0.07),
    ...noteRun(zither, [5, 7, 10, 12], 0.03, { at: 0.22, volume: 0.5 }),
    ...noteRun(celesta, [12, 15], 0.1, { at: 0.34, volume: 0.4 }),
  ],
  room: 0.22,
  peak: 0.46,
};
