/*
 * A whoosh and a quick marimba run start together. The last step skips from 5 to 7, so the run
 * ends on a leap.
 */
import { marimba, whoosh } from '../../../../../sounds/instruments';
import { noteRun } from '../../../../../sounds/phrases';
import type { Sound } from '../../../../../sounds/sound';

export const trophyRises: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 'C4', volume: 0.4 },
    ...noteRun(marimba, [0, 1, 2, 3, 4, 5, 7], 0.07),
  ],
  room: 0.2,
  peak: 0.45,
};
