import { bubble, celesta, marimba } from './instruments';
import type { Note, Sound } from './sound';

/** The five tones that all of the game's sounds are made of: they fit whatever plays besides. */
const scale = ['F', 'G', 'A', 'C', 'D'] as const;

/** Tone `step` of the scale, counted from F4; negative steps go down. */
export function noteName(step: number): string {
  const place = ((step % 5) + 5) % 5;
  // Octaves begin at C, which is the fourth of the scale.
  const octave = 4 + Math.floor(step / 5) + (place >= 3 ? 1 : 0);
  return `${scale[place]}${octave}`;
}

/**
 * Two items become one better item: higher with its level, from level 5 with bells on top. The ear takes high
 * tones for louder.
 */
export function mergeSound(level: number): Sound {
  const step = level - 1;
  const notes: Note[] = [
    { on: bubble, at: 0, pitch: noteName(step), volume: 0.35 },
    { on: marimba, at: 0.02, pitch: noteName(step), volume: 0.9 },
    { on: marimba, at: 0.09, pitch: noteName(step + 2), volume: 1 },
  ];
  if (level >= 3) notes.push({ on: marimba, at: 0.16, pitch: noteName(step + 4), volume: 0.8 });
  if (level >= 5) notes.push({ on: celesta, at: 0.2, pitch: noteName(step + 5), volume: 0.35 });
  if (level >= 7) notes.push({ on: celesta, at: 0.28, pitch: noteName(step + 7), volume: 0.3 });
  return { notes, room: 0.14, peak: 0.5 * 0.94 ** step };
}

/** Tones one after the other, `gap` seconds apart. */
export function noteRun(
  on: Note['on'],
  steps: readonly number[],
  gap: number,
  { at = 0, volume = 0.8 } = {},
): Note[] {
  return steps.map((step, index) => ({ on, at: at + index * gap, pitch: noteName(step), volume }));
}
