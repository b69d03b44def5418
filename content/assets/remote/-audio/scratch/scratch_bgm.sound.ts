import { bass, celesta, knock, marimba, shaker, zither } from '../../../../sounds/instruments';
import { Score } from '../../../../sounds/score';
import type { Sound } from '../../../../sounds/sound';

/** For each bar: the bass in octaves, the chord, and the melody. */
const bars = [
  ['D2 D3', 'A3+F4', 'D5 . F5 D5 . C5 A4 .'],
  ['G2 G3', 'Bb3+D4', 'G4 . A4 C5 . D5 . .'],
  ['C2 C3', 'G3+E4', 'C5 . G5 F5 . D5 C5 .'],
  ['F2 F3', 'A3+C4', 'A4 C5 . F5 . . . .'],
] as const;

function compose(): Sound {
  const score = new Score(116, 0);
  const each = (text: string) => bars.map(() => text);
  const low = bars.map(([octave]) => `${octave} `.repeat(4).trim());
  const stabs = bars.map(([, chord]) => `. . ${chord} . . ${chord} . .`);
  const tune = bars.map(([, , notes]) => notes);
  for (const start of [0, 4, 8]) {
    score.write(bass, start, low, 0.32);
    score.write(zither, start, stabs, 0.12, 0.35);
    score.write(shaker, start, each('. C4 . C4 . C4 . C4'), 0.16, -0.3);
    score.write(knock, start, each('F3 . F3 . F3 . F3 .'), 0.18);
  }
  score.write(marimba, 0, tune, 0.5, -0.1);
  score.write(celesta, 4, tune, 0.24, 0.2);
  return { notes: score.notes, room: 0.2, peak: 0.5, loop: 12 * score.secondsPerBar };
}

/** Music of the scratch cards: a disco rhythm with a beat on every quarter note. */
export const partyMusic = compose();
