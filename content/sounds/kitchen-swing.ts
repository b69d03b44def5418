import { bass, brush, celesta, knock, marimba, zither } from './instruments';
import { Score } from './score';
import type { Sound } from './sound';

/**
 * The accompaniment of each chord: one bar of a walking bass, and the notes that sound on the
 * off-beats.
 */
const chords = {
  F: ['F2 . A2 . C3 . A2 .', 'A3+D4'],
  Dm: ['D2 . F2 . A2 . F2 .', 'A3+F4'],
  Gm: ['G2 . Bb2 . D3 . Bb2 .', 'Bb3+F4'],
  C: ['C3 . G2 . E2 . G2 .', 'Bb3+E4'],
  Bb: ['Bb2 . D3 . F2 . D3 .', 'Bb3+D4'],
} as const;

const bars = ['F', 'Dm', 'Gm', 'C', 'F', 'Bb', 'C', 'F'] as const;
const tune = [
  'C5 A4 . C5 D5 . C5 .',
  'A4 F4 . A4 D5 . . .',
  'Bb4 G4 . Bb4 D5 . F5 .',
  'E5 . D5 C5 . G4 . .',
  'C5 A4 . C5 F5 . D5 C5',
  'D5 . Bb4 D5 F5 . G5 .',
  'G5 E5 . C5 D5 . E5 .',
  'F5 . . . . . . .',
];

function compose(): Sound {
  const score = new Score(118, 0.3);
  const each = (text: string) => bars.map(() => text);
  const low = bars.map((name) => chords[name][0]);
  const offBeats = bars.map((name) => `. . ${chords[name][1]} . . . ${chords[name][1]} .`);
  for (const start of [0, 8]) {
    score.write(bass, start, low, 0.42);
    score.write(zither, start, offBeats, 0.12, 0.35);
    score.write(brush, start, each('C4 . C4 C4 C4 . C4 C4'), 0.18, -0.3);
    score.write(marimba, start, tune, start ? 0.3 : 0.55, -0.1);
  }
  score.write(celesta, 8, tune, 0.2, 0.2);
  score.write(knock, 8, each('. . . . . C5 C5 .'), 0.14, 0.5);
  return { notes: score.notes, room: 0.22, peak: 0.55, loop: 16 * score.secondsPerBar };
}

/**
 * Music for the chef event: a swing at lunch hour, with the knocks of a knife on a chopping board.
 */
export const kitchenSwing = compose();
