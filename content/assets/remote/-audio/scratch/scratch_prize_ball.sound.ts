/*
 * Runs up the marimba, then from 0.35 strikes three marimba notes together (spacing 0) under a
 * quieter celesta tune.
 */
import { celesta, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

export const bigPrize: Sound = {
  notes: [
    ...noteRun(marimba, [0, 2, 3, 5], 0.08),
    ...noteRun(marimba, [5, 7, 8], 0, { at: 0.35 }),
    ...noteRun(celesta, [10, 8, 10, 12, 10, 13], 0.09, { at: 0.35, volume: 0.5 }),
  ],
  room: 0.25,
  peak: 0.6,
};
