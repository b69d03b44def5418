import { celesta } from '../../../../sounds/instruments';
import { run } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** A bottle is full. */
export const bottleLights: Sound = {
  notes: run(celesta, [7, 9, 10, 12], 0.06),
  room: 0.35,
  peak: 0.4,
};
