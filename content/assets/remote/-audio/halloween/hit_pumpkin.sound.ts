import { bass, knock, shaker } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a pinata is hit: a hollow thump, and the sweets inside rattle. */
export const hitPumpkin: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 'D5', volume: 1 },
    { on: bass, at: 0, pitch: 'D3', volume: 0.45 },
    ...noteRun(shaker, [0, 0, 0], 0.05, { at: 0.04, volume: 0.3 }),
  ],
  room: 0.1,
  peak: 0.7,
};
