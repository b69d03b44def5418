import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/**
 * Plays when a firefly flies to a bottle. It is quiet because players hear it often: with about
 * every third tap on a producer.
 */
export const fireflyFlies: Sound = {
  notes: noteRun(celesta, [10, 12], 0.06),
  room: 0.35,
  peak: 0.2,
};
