import { bass, celesta, knock, marimba, pad } from './instruments';
import { Score } from './score';
import type { Sound } from './sound';

/** The accompaniment of each chord: one bar of a tiptoeing bass, and the chord itself. */
const chords = {
  Dm: ['D2 . A2 . D3 . A2 .', 'F3+A3+D4'],
  Gm: ['G2 . D3 . Bb2 . D3 .', 'G3+Bb3+D4'],
  Bb: ['Bb2 . F2 . Bb2 . F2 .', 'F3+Bb3+D4'],
  A: ['A2 . E2 . A2 G2 F2 E2', 'E3+A3+Db4'],
} as const;

const bars = ['Dm', 'Dm', 'Gm', 'A', 'Dm', 'Bb', 'A', 'Dm'] as const;
const tune = [
  'D4 . F4 . A4 Ab4 A4 .',
  'D5 . A4 . F4 . . .',
  'G4 . Bb4 . D5 Db5 D5 .',
  'E5 . Db5 . A4 . . .',
  'F5 . E5 D5 . A4 . F4',
  'Bb4 . D5 . F5 . D5 .',
  'E5 . A4 Bb4 A4 . Db5 .',
  'D5 . . . D4 . . .',
];

function compose(): Sound {
  const score = new Score(104, 0.24);
  const low = bars.map((name) => chords[name][0]);
  const held = bars.map((name) => `${chords[name][1]} . . . . . . .`);
  const bones = bars.map(() => '. . C5 . . . C5 G4');
  for (const start of [0, 8]) {
    score.write(bass, start, low, 0.42);
    score.write(pad, start, held, 0.06, 0.3);
    score.write(knock, start, bones, 0.12, -0.4);
    score.write(marimba, start, tune, start ? 0.3 : 0.55, -0.1);
  }
  score.write(celesta, 8, tune, 0.22, 0.2);
  return { notes: score.notes, room: 0.3, peak: 0.55, loop: 16 * score.secondsPerBar };
}

/**
 * Music for the Halloween event: more mischief than fright, in the relative minor of the lane's
 * key.
 */
export const pumpkinTiptoe = compose();
