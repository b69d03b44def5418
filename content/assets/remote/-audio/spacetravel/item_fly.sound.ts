import { celesta, whoosh } from '../../../../sounds/instruments';
import { run } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** The gifts are taken. */
export const giftsTaken: Sound = {
  notes: [{ on: whoosh, at: 0, pitch: 0, volume: 0.7 }, ...run(celesta, [7, 9], 0.06)],
  room: 0.3,
  peak: 0.35,
};
