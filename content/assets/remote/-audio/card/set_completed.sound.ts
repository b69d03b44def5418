import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** The cards shine. It begins late, because it is played together with the opening. */
export const cardsShine: Sound = {
  notes: noteRun(celesta, [7, 10, 9, 12, 14], 0.08, { at: 0.32 }),
  room: 0.3,
  peak: 0.35,
};
