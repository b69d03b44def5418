import { marimba, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a window closes. It is the reverse of the sound for opening, and a little quieter. */
export const windowClose: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 0, volume: 0.4 },
    ...noteRun(marimba, [5, 3], 0.06, { at: 0.01, volume: 0.4 }),
  ],
  room: 0.1,
  peak: 0.26,
};
