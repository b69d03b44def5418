import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/**
 * Plays when new cards shine. It begins with a pause, because it starts together with the sound of
 * the opening box.
 */
export const cardsShine: Sound = {
  notes: noteRun(celesta, [7, 10, 9, 12, 14], 0.08, { at: 0.32 }),
  room: 0.3,
  peak: 0.35,
};
