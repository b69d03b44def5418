import { bubble, marimba, whoosh } from '../../../../sounds/instruments';
import type { Sound } from '../../../../sounds/sound';

/** A producer throws something onto the board. */
export const produce: Sound = {
  notes: [
    { on: bubble, at: 0, pitch: 'A4', volume: 0.8 },
    { on: whoosh, at: 0.01, pitch: 0, volume: 0.25 },
    { on: marimba, at: 0.05, pitch: 'D5', volume: 0.5 },
  ],
  room: 0.08,
  peak: 0.4,
};
