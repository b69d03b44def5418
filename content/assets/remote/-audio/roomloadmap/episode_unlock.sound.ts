import { bass, celesta, marimba, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/**
 * Plays when a shop on the map opens: its cloth flies off, and its lamps go on one after the other.
 */
export const shopOpens: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 0, volume: 0.5 },
    { on: bass, at: 0.12, pitch: 'D3', volume: 0.7 },
    ...noteRun(marimba, [2, 4, 5, 7], 0.07, { at: 0.12, volume: 0.7 }),
    ...noteRun(celesta, [9, 10, 12, 14], 0.08, { at: 0.4, volume: 0.5 }),
  ],
  room: 0.26,
  peak: 0.48,
};
