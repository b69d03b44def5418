import { bass, celesta, marimba, shaker, zither } from '../../../../../sounds/instruments';
import { Score } from '../../../../../sounds/score';
import type { Sound } from '../../../../../sounds/sound';

/** For each chord: the bass notes, and the notes that are played together between the beats. */
const F = ['F2 . . A2 . . C3 .', 'F3+A3+C4'] as const;
const Bb = ['Bb2 . . D3 . . F2 .', 'F3+Bb3+D4'] as const;
const C = ['C3 . . E2 . . G2 .', 'G3+C4+E4'] as const;
const bars = [F, Bb, C, F, F, Bb, C, F];

const tune = [
  ...['C5 . A4 C5 . F5 . .', 'D5 . Bb4 D5 . F5 . .', 'E5 . D5 C5 . G4 . Bb4', 'A4 . . C5 . . . .'],
  ...['C5 . A4 C5 . F5 . G5', 'F5 . D5 Bb4 . D5 . .', 'C5 . G4 C5 . E5 . G5', 'F5 . . . . . . .'],
];

function compose(): Sound {
  const score = new Score(112, 0.05);
  for (const start of [0, 8]) {
    score.write(
      bass,
      start,
      bars.map(([low]) => low),
      0.42,
    );
    score.write(
      zither,
      start,
      bars.map(([, chord]) => `. ${chord} . ${chord} . . . ${chord}`),
      0.07,
      0.4,
    );
    score.write(
      shaker,
      start,
      bars.map(() => 'C4 . C4 C4 C4 . C4 C4'),
      0.11,
      -0.45,
    );
    score.write(marimba, start, tune, 0.55, -0.1);
  }
  score.write(celesta, 8, tune, 0.16, 0.3);
  return { notes: score.notes, room: 0.22, peak: 0.55, loop: 16 * score.secondsPerBar };
}

/** Music of the summer cup. It should feel like a walk on warm sand. */
export const beachMusic = compose();
