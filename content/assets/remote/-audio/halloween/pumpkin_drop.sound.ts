import { bubble, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a new pinata drops down and bounces on its rope. */
export const pumpkinDrop: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 440, volume: 0.5 },
    ...noteRun(bubble, [0, 3, 2], 0.09, { at: 0.2 }),
  ],
  room: 0.14,
  peak: 0.36,
};
