import { whoosh } from '../../../../../../sounds/instruments';
import type { Sound } from '../../../../../../sounds/sound';

/** Plays while the sky moves behind the flying cat. */
export const skyMoves: Sound = {
  notes: [0, 0.35, 0.7].map((at) => ({ on: whoosh, at, pitch: 440 })),
  peak: 0.18,
};
