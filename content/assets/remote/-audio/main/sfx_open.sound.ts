import { marimba, zither } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a new feature opens. */
export const featureOpensSound: Sound = {
  notes: [
    ...noteRun(marimba, [0, 3, 5], 0.08),
    ...noteRun(zither, [7, 10], 0.05, { at: 0.24, volume: 0.5 }),
  ],
  room: 0.18,
  peak: 0.42,
};
