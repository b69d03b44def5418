import { voice } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the neighbours visit: a rabbit, a cat and a bear say hello, one after the other. */
export const neighboursGreet: Sound = {
  notes: [
    ...noteRun(voice, [5, 7], 0.12, { at: 0.1, volume: 0.6 }),
    ...noteRun(voice, [2, 4], 0.13, { at: 0.38, volume: 0.7 }),
    ...noteRun(voice, [-3, -1], 0.16, { at: 0.68, volume: 1 }),
  ],
  room: 0.14,
  peak: 0.34,
};
