/*
 * Keeps six short sounds together in one record instead of one file each. Where a sound has two
 * runs, the second starts later through its at option, such as the knocks at 0.36 in the flip.
 */
import {
  brush,
  bubble,
  celesta,
  knock,
  marimba,
  shaker,
  whoosh,
  zither,
} from '../../../sounds/instruments';
import { noteRun } from '../../../sounds/phrases';
import type { Sound } from '../../../sounds/sound';

/**
 * The keys include the .sound ending, so a lookup must use it too. They are typed as plain
 * strings, so a misspelled key still compiles.
 */
export const wishSounds: Readonly<Record<string, Sound>> = {
  'fly_down.sound': {
    notes: [
      ...noteRun(whoosh, [0], 0, { volume: 0.4 }),
      ...noteRun(celesta, [9, 7, 5], 0.1, { at: 0.3 }),
    ],
    room: 0.25,
    peak: 0.3,
  },
  'flip.sound': {
    notes: [
      ...noteRun(brush, [3], 0),
      ...noteRun(knock, [0, 1, 2], 0.04, { at: 0.36, volume: 0.5 }),
    ],
    room: 0.12,
    peak: 0.3,
  },
  'shake.sound': { notes: noteRun(shaker, [0, 0, 0, 0, 0], 0.05), room: 0.15, peak: 0.25 },
  'fly_into.sound': {
    notes: [
      ...noteRun(whoosh, [0], 0, { volume: 0.5 }),
      ...noteRun(bubble, [5, 7, 9], 0.05, { at: 0.18 }),
    ],
    room: 0.25,
    peak: 0.35,
  },
  'merge.sound': {
    notes: noteRun(zither, [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13], 0.075, { volume: 0.5 }),
    room: 0.4,
    peak: 0.4,
  },
  'receive.sound': {
    notes: [
      ...noteRun(marimba, [0, 3, 5], 0.02),
      ...noteRun(celesta, [7, 8, 10, 13], 0.08, { at: 0.3 }),
    ],
    room: 0.35,
    peak: 0.45,
  },
};
