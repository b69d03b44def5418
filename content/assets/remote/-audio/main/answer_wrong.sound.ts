import { knock, marimba } from '../../../../sounds/instruments';
import type { Sound } from '../../../../sounds/sound';

/** Plays when something isn't possible. Two falling notes that don't sound like a reproach. */
export const refusalSound: Sound = {
  notes: [
    { on: marimba, at: 0, pitch: 'A4', volume: 0.8 },
    { on: knock, at: 0, pitch: 'A4', volume: 0.4 },
    { on: marimba, at: 0.11, pitch: 'F4', volume: 0.8 },
  ],
  room: 0.06,
  peak: 0.38,
};
