import { bubble } from '../../../../../sounds/instruments';
import { noteRun } from '../../../../../sounds/phrases';
import type { Sound } from '../../../../../sounds/sound';

/** Plays when a player's piece hops along the road. */
export const pieceHopsSound: Sound = {
  notes: noteRun(bubble, [2, 4, 5, 7], 0.19),
  room: 0.3,
  peak: 0.35,
};
