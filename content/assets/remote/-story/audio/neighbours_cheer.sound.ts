import { celesta, marimba, voice } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays at the end of the opening story, when the whole lane looks forward to the new house. */
export const neighboursCheer: Sound = {
  notes: [
    ...noteRun(marimba, [0, 2, 3], 0.09, { volume: 0.35 }),
    ...noteRun(voice, [-3, 0, 2, 5], 0, { at: 0.27, volume: 0.4 }),
    ...noteRun(voice, [-2, 2, 5, 7], 0, { at: 0.45, volume: 0.5 }),
    ...noteRun(celesta, [10, 12, 14], 0.08, { at: 0.5, volume: 0.2 }),
  ],
  room: 0.2,
  peak: 0.4,
};
