/*
 * Layers a quieter brush 0.01 after a shaker, with a low peak.
 */
import { brush, shaker } from '../../../../sounds/instruments';
import type { Sound } from '../../../../sounds/sound';

export const coinOnFoil: Sound = {
  notes: [
    { on: shaker, at: 0, pitch: 'C4' },
    { on: brush, at: 0.01, pitch: 'C4', volume: 0.6 },
  ],
  room: 0,
  peak: 0.16,
};
