import { celesta, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays with a short message or a hint. It sounds like two taps on a window. */
export const hintSound: Sound = {
  notes: [
    ...noteRun(marimba, [5, 5], 0.09, { volume: 0.6 }),
    ...noteRun(celesta, [7], 0, { at: 0.09, volume: 0.2 }),
  ],
  room: 0.1,
  peak: 0.3,
};
