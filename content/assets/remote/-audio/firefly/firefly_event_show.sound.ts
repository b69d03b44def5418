import { celesta, zither } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a swarm of fireflies settles on a producer. */
export const swarmComes: Sound = {
  notes: [
    ...noteRun(zither, [0, 2, 3, 5, 7], 0.08),
    ...noteRun(celesta, [10, 12, 13, 15], 0.09, { at: 0.4 }),
  ],
  room: 0.35,
  peak: 0.45,
};
