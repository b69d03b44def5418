/*
 * A short marimba run over steps 5, 8 and 10 for a claimed group.
 */
import { marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

export const groupClaimed: Sound = {
  notes: noteRun(marimba, [5, 8, 10], 0.06),
  room: 0.25,
  peak: 0.45,
};
