import { bass, brush, celesta, marimba, pad, shaker, zither } from './instruments';
import { Score } from './score';
import type { Sound } from './sound';

/**
 * The accompaniment of each chord for one bar: the bass, the chord's notes one by one on the
 * marimba, and the held chord of the pad.
 */
const chords = {
  F: ['F2 . . C3 F2 . . .', '. A3 C4 F4 . A3 C4 .', 'F3+A3+C4'],
  Dm: ['D2 . . A2 D3 . . .', '. A3 C4 F4 . A3 D4 .', 'D3+F3+C4'],
  Bb: ['Bb2 . . F2 Bb2 . . .', '. Bb3 D4 F4 . Bb3 D4 .', 'D3+F3+Bb3'],
  C: ['C3 . . G2 C3 . . .', '. G3 C4 E4 . G3 C4 .', 'E3+G3+C4'],
  Am: ['A2 . . E2 A2 . . .', '. G3 C4 E4 . A3 C4 .', 'E3+G3+C4'],
  Gm: ['G2 . . D3 G2 . . .', '. Bb3 D4 F4 . Bb3 D4 .', 'D3+G3+Bb3'],
} as const;

type Chord = keyof typeof chords;

const stroll: readonly Chord[] = ['F', 'Dm', 'Bb', 'C', 'F', 'Am', 'Bb', 'C'];
const home: readonly Chord[] = ['F', 'Dm', 'Bb', 'C', 'F', 'Am', 'Bb', 'F'];
const corner: readonly Chord[] = ['Bb', 'C', 'Am', 'Dm', 'Gm', 'C', 'F', 'C'];

const strollTune = [
  'A4 . C5 . D5 . C5 A4',
  'F4 . . G4 A4 . . .',
  'D5 . F5 . D5 . C5 .',
  'G4 . . A4 C5 . . .',
  'A4 . C5 . D5 . F5 D5',
  'C5 . . A4 C5 . . .',
  'D5 . C5 A4 G4 . A4 .',
  'G4 . . . . . C5 .',
];
const homeTune = [...strollTune.slice(0, 6), 'D5 . C5 A4 G4 . C5 .', 'F4 . . . . . . .'];
const cornerTune = [
  'F5 . . D5 F5 . G5 .',
  'G5 . F5 . D5 . C5 .',
  'C5 . . A4 C5 . D5 .',
  'D5 . . . A4 . . .',
  'Bb4 . D5 . F5 . D5 .',
  'E5 . D5 . C5 . G4 .',
  'A4 . . C5 A4 . . .',
  'G4 . . . C5 . . .',
];
/** Notes with which an NPC hums back in the pauses of the tune. */
const answer = [
  '. . . . . . . .',
  '. . . . . F5 D5 C5',
  '. . . . . . . .',
  '. . . . . . D5 F5',
  '. . . . . . . .',
  '. . . . . E5 D5 C5',
  '. . . . . . . .',
  '. . . C5 F5 . . .',
];

function compose(): Sound {
  const score = new Score(96);
  const parts = [stroll, home, corner, home];
  for (const [part, bars] of parts.entries()) {
    const start = part * 8;
    const [low, broken, long] = [0, 1, 2].map((line) =>
      bars.map((name) => chords[name][line] ?? ''),
    );
    score.write(bass, start, low ?? [], 0.42);
    score.write(marimba, start, broken ?? [], part === 2 ? 0.16 : 0.21, 0.35);
    score.write(pad, start, long ?? [], part === 0 ? 0.03 : 0.05, -0.3);
    const swept = bars.map(() => '. . C4 . . . C4 .');
    score.write(brush, start, swept, 0.3, 0.15);
    const shaken = bars.map(() => 'C4 C4 C4 C4 C4 C4 C4 C4');
    if (part > 0) score.write(shaker, start, shaken, 0.09, -0.45);
  }
  score.write(marimba, 0, strollTune, 0.6, -0.1);
  score.write(zither, 8, homeTune, 0.34, -0.15);
  score.write(celesta, 8, answer, 0.12, 0.5);
  score.write(celesta, 16, cornerTune, 0.26, 0.1);
  score.write(marimba, 16, cornerTune, 0.24, -0.2);
  score.write(marimba, 24, homeTune, 0.5, -0.1);
  score.write(zither, 24, answer, 0.2, 0.4);
  return { notes: score.notes, room: 0.3, peak: 0.6, loop: 32 * score.secondsPerBar };
}

/** Music for the lane in late sun: somebody strolls along, looks round a corner and comes home. */
export const afternoonLane = compose();
