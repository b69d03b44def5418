import { celesta, knock } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a chest springs open. */
export const chestOpens: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 0, volume: 0.8 },
    ...noteRun(celesta, [5, 7, 10, 12], 0.07, { at: 0.1 }),
  ],
  room: 0.3,
  peak: 0.45,
};
