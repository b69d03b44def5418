import { knock, marimba, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a card box is torn open and the cards spread out. */
export const cardsOpened: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 'D3', volume: 0.8 },
    { on: whoosh, at: 0.03, pitch: 0, volume: 0.6 },
    ...noteRun(marimba, [2, 4, 5, 7, 9], 0.04, { at: 0.1 }),
  ],
  room: 0.2,
  peak: 0.45,
};
