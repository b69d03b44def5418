import { zither } from '../../../../../../sounds/instruments';
import { noteRun } from '../../../../../../sounds/phrases';
import type { Sound } from '../../../../../../sounds/sound';

/** Plays while the cat flies up through the levels of the balloon pass. */
export const catFlies: Sound = {
  notes: noteRun(zither, [0, 2, 4, 5, 7, 9, 10], 0.17),
  room: 0.26,
  peak: 0.38,
};
