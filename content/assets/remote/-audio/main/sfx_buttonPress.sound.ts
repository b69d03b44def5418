import { bubble, knock } from '../../../../sounds/instruments';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a button is pressed. It is soft, because players hear it a thousand times an hour. */
export const buttonPress: Sound = {
  notes: [
    { on: knock, at: 0, pitch: 'G4', volume: 0.5 },
    { on: bubble, at: 0.01, pitch: 'D5', volume: 0.6 },
  ],
  room: 0.06,
  peak: 0.35,
};
