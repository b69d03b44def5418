/*
 * Describes a sound of two notes: a soft whoosh, then a higher brush.
 */
import { brush, whoosh } from '../../../../../sounds/instruments';
import type { Sound } from '../../../../../sounds/sound';

export const pageTurns: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 'G4', volume: 0.4 },
    { on: brush, at: 0.14, pitch: 'C5' },
  ],
  room: 0.15,
  peak: 0.3,
};
