/*
 * Three celesta notes step up from 5 to 10 in one quick run.
 */
import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

export const pieceShown: Sound = {
  notes: noteRun(celesta, [5, 8, 10], 0.06),
  room: 0.15,
  peak: 0.3,
};
