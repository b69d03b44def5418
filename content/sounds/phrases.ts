import { bubble, celesta, marimba } from './instruments';
import type { Note, Sound } from './sound';

/** The five tones of all sounds in the game. They fit any music that plays at the same time. */
const scale = ['F', 'G', 'A', 'C', 'D'] as const;

/** Returns the name of a tone, counted in steps of the scale from F4. Negative steps go down. */
export function noteName(step: number): string {
  const place = ((step % 5) + 5) % 5;
  // The numbers of octaves change at C, which is the fourth tone of this scale.
  const octave = 4 + Math.floor(step / 5) + (place >= 3 ? 1 : 0);
  return `${scale[place]}${octave}`;
}

/**
 * The sound of two items that merge into a better one. It gets higher with the item's level, and
 * from level 5 bells are added. High tones seem louder, so the volume decreases a little with each
 * level.
 */
export function mergeSound(itemLevel: number): Sound {
  const step = itemLevel - 1;
  const notes: Note[] = [
    { on: bubble, at: 0, pitch: noteName(step), volume: 0.35 },
    { on: marimba, at: 0.02, pitch: noteName(step), volume: 0.9 },
    { on: marimba, at: 0.09, pitch: noteName(step + 2), volume: 1 },
  ];
  if (itemLevel >= 3) notes.push({ on: marimba, at: 0.16, pitch: noteName(step + 4), volume: 0.8 });
  if (itemLevel >= 5) notes.push({ on: celesta, at: 0.2, pitch: noteName(step + 5), volume: 0.35 });
  if (itemLevel >= 7) notes.push({ on: celesta, at: 0.28, pitch: noteName(step + 7), volume: 0.3 });
  return { notes, room: 0.14, peak: 0.5 * 0.94 ** step };
}

/** Returns tones that follow each other, `gap` seconds apart. */
export function noteRun(
  on: Note['on'],
  steps: readonly number[],
  gap: number,
  { at = 0, volume = 0.8 } = {},
): Note[] {
  return steps.map((step, index) => ({ on, at: at + index * gap, pitch: noteName(step), volume }));
}
