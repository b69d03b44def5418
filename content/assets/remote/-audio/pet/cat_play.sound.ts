/*
 * A meow at A5, followed from 0.25 by three celesta notes; its peak is higher than that of
 * catBegs.
 */
import { celesta, meow } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

export const catPlays: Sound = {
  notes: [{ on: meow, at: 0, pitch: 'A5' }, ...noteRun(celesta, [7, 9, 10], 0.07, { at: 0.25 })],
  room: 0.15,
  peak: 0.35,
};
