import { bass, whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Plays when the ships start to move. */
export const shipsFly: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 0, volume: 0.7 },
    ...noteRun(bass, [-5, -3, 0], 0.12, { volume: 0.5 }),
  ],
  room: 0.3,
  peak: 0.35,
};
