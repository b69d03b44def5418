/*
 * Starts a whoosh and lets seven quick, rising marimba notes enter over it at 0.1.
 */
import { marimba, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

export const newCard: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 'C4' },
    ...noteRun(marimba, [0, 1, 2, 3, 4, 5, 7], 0.04, { at: 0.1 }),
  ],
  room: 0.15,
  peak: 0.45,
};
