import { marimba, zither } from '../../../../sounds/instruments';
import { run } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Something new can be used from now on. */
export const unlocked: Sound = {
  notes: [
    ...run(marimba, [0, 3, 5], 0.08),
    ...run(zither, [7, 10], 0.05, { at: 0.24, volume: 0.5 }),
  ],
  room: 0.18,
  peak: 0.42,
};
