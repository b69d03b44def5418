import { bass, celesta, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when an order is delivered. */
export const deliverySound: Sound = {
  notes: [
    { on: bass, at: 0, pitch: 'F3', volume: 0.7 },
    ...noteRun(marimba, [0, 2, 3, 5, 7], 0.075, { volume: 0.9 }),
    ...noteRun(celesta, [10, 12], 0.11, { at: 0.4, volume: 0.45 }),
  ],
  room: 0.2,
  peak: 0.5,
};
