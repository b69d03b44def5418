import { brush, celesta, knock } from '../../../../sounds/instruments';
import { noteName, noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** Seconds at which the hinge sticks and slips. It becomes faster, like the door. */
const creaks = [0, 0.08, 0.15, 0.21, 0.26, 0.3, 0.33];

/**
 * Plays when the story leads into the old house: the door creaks open, two steps follow, and dust
 * dances in the light.
 */
export const doorOpens: Sound = {
  notes: [
    ...creaks.map((at, step) => ({ on: knock, at, pitch: noteName(step - 1), volume: 0.5 })),
    ...noteRun(knock, [0, -1], 0.22, { at: 0.48, volume: 0.9 }),
    ...noteRun(brush, [0, 0, 0, 0], 0.15, { at: 0.56, volume: 1 }),
    ...noteRun(celesta, [9, 7, 8, 5], 0.12, { at: 0.8, volume: 0.13 }),
  ],
  room: 0.14,
  peak: 0.38,
};
