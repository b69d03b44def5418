import { bass, celesta, knock } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a finished shop on the map gets its seal. */
export const shopSealSound: Sound = {
  notes: [
    { on: knock, at: 0.18, pitch: 'D3', volume: 1 },
    { on: bass, at: 0.18, pitch: 'D3', volume: 0.7 },
    ...noteRun(celesta, [7, 9, 12], 0.07, { at: 0.28, volume: 0.5 }),
  ],
  room: 0.2,
  peak: 0.46,
};
