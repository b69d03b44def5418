import { marimba } from '../../../../sounds/instruments';
import { run } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** A rival passes the player. */
export const overtaken: Sound = {
  notes: run(marimba, [4, 2], 0.09),
  room: 0.3,
  peak: 0.3,
};
