/*
 * A knock and a low bass note strike together, while three celesta notes follow so closely that
 * they sound almost like a chord.
 */
import { bass, celesta, knock } from '../../../../../sounds/instruments';
import { noteRun } from '../../../../../sounds/phrases';
import type { Sound } from '../../../../../sounds/sound';

export const trophyLands: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 'F3' },
    { on: bass, at: 0, pitch: 'F2', volume: 0.7 },
    ...noteRun(celesta, [5, 7, 8], 0.01, { volume: 0.5 }),
  ],
  room: 0.3,
  peak: 0.55,
};
