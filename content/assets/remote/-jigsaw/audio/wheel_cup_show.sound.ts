import { whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/**
 * Plays when icons of a reward start to fly. It is very quiet, because players hear it with every
 * reward.
 */
export const rewardTakesOffSound: Sound = {
  notes: noteRun(whoosh, [0, 0], 0.08),
  room: 0.1,
  peak: 0.14,
};
