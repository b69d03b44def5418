import { marimba, whoosh } from '../../../../sounds/instruments';
import { run } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** A window opens. */
export const windowOpen: Sound = {
  notes: [
    { on: whoosh, at: 0, pitch: 0, volume: 0.5 },
    ...run(marimba, [3, 5], 0.07, { at: 0.04, volume: 0.5 }),
  ],
  room: 0.12,
  peak: 0.32,
};
