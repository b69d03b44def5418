import { celesta } from '../../../../../sounds/instruments';
import { noteRun } from '../../../../../sounds/phrases';
import type { Sound } from '../../../../../sounds/sound';

/** Plays while diamonds fly to the piggy bank. */
export const packClaimSound: Sound = {
  notes: noteRun(celesta, [7, 9, 12], 0.07),
  room: 0.16,
  peak: 0.28,
};
