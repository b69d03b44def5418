import { knock, marimba } from '../../../../sounds/instruments';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the player buys something or gets a small prize. */
export const purchaseSound: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 'F4', volume: 0.9 },
    { on: marimba, at: 0.004, pitch: 'C5', volume: 0.3 },
  ],
  room: 0.06,
  peak: 0.38,
};
