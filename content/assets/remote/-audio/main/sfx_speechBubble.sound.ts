import { bubble, marimba } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when an NPC says something. */
export const speechBubble: Sound = {
  notes: [
    ...noteRun(bubble, [2, 5], 0.07, { volume: 0.7 }),
    ...noteRun(marimba, [5], 0, { at: 0.08, volume: 0.3 }),
  ],
  room: 0.08,
  peak: 0.32,
};
