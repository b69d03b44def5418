import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/**
 * Plays when a coin, star or diamond reaches its counter. It is short, because up to ten of them
 * follow each other.
 */
export const collectCoinSound: Sound = {
  notes: noteRun(celesta, [9, 12], 0.05),
  room: 0.1,
  peak: 0.3,
};
