import { bass, celesta, knock } from '../../../../../sounds/instruments';
import { noteRun } from '../../../../../sounds/phrases';
import type { Sound } from '../../../../../sounds/sound';

/** Plays when the piggy bank rattles and gives its diamonds to the player. */
export const pigPayoutSound: Sound = {
  notes: [
    ...noteRun(knock, [0, 2, 1, 3, 2, 4], 0.085, { volume: 0.7 }),
    { on: bass, at: 0.55, pitch: 'F3', volume: 0.7 },
    ...noteRun(celesta, [14, 10, 12, 9, 14], 0.045, { at: 0.55, volume: 0.6 }),
  ],
  room: 0.2,
  peak: 0.48,
};
