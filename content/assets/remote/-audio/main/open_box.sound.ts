import { knock, marimba, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a box on the board opens. */
export const openBox: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 'F3', volume: 0.8 },
    { on: whoosh, at: 0.02, pitch: 0, volume: 0.35 },
    ...noteRun(marimba, [2, 4, 7], 0.05, { at: 0.08, volume: 0.7 }),
  ],
  room: 0.12,
  peak: 0.42,
};
