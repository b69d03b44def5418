import { whoosh } from '../../../../../sounds/instruments';
import type { Sound } from '../../../../../sounds/sound';

/** Plays when the piggy bank slides onto the screen. */
export const pigSlidesInSound: Sound = {
  notes: [{ on: whoosh, at: 0, pitch: 0 }],
  room: 0.06,
  peak: 0.2,
};
