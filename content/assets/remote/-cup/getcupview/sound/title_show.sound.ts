/*
 * A zither call leads into a celesta run. The start at 0.33 is three gaps of 0.11, so both meet on
 * the fourth zither note.
 */
import { celesta, zither } from '../../../../../sounds/instruments';
import { noteRun } from '../../../../../sounds/phrases';
import type { Sound } from '../../../../../sounds/sound';

export const fanfare: Sound = {
  notes: [
    ...noteRun(zither, [3, 3, 3, 5], 0.11),
    ...noteRun(celesta, [7, 8, 10, 12], 0.06, { at: 0.33, volume: 0.5 }),
  ],
  room: 0.35,
  peak: 0.5,
};
