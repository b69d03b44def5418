import { bubble, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the limit balloon giggles and escapes to another item. */
export const ballEscape: Sound = {
  notes: [{ on: whoosh, at: 0, pitch: 440, volume: 0.5 }, ...noteRun(bubble, [9, 7, 10, 12], 0.06)],
  room: 0.12,
  peak: 0.34,
};
