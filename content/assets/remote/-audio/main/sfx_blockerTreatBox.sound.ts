import { marimba, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when new order cards appear in the strip. */
export const cardIn: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 0, volume: 0.5 },
    ...noteRun(marimba, [4, 7], 0.06, { at: 0.1, volume: 0.6 }),
  ],
  room: 0.12,
  peak: 0.36,
};
