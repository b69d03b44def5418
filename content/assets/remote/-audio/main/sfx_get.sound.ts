import { knock, marimba } from '../../../../sounds/instruments';
import type { Sound } from '../../../../sounds/sound';

/** An item is put down on its cell. */
export const drop: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 'F3', volume: 0.9 },
    { on: marimba, at: 0.004, pitch: 'C4', volume: 0.3 },
  ],
  room: 0.06,
  peak: 0.38,
};
