import { bass, brush, celesta, knock } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a pinata breaks: paper tears, and sweets rain down. */
export const pinataBreaksSound: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 'F3', volume: 1 },
    { on: bass, at: 0, pitch: 'F2', volume: 0.8 },
    { on: brush, at: 0, pitch: 440, volume: 0.8 },
    ...noteRun(celesta, [5, 7, 8, 10, 12, 10, 13, 15], 0.06, { at: 0.1, volume: 0.5 }),
  ],
  room: 0.3,
  peak: 0.55,
};
