import { AudioPath } from '../../core/audio-path';
import { clock, uiSound } from '../../engine';

export const mergeNotes = [
  AudioPath.SFX_COLLECTITEM1,
  AudioPath.SFX_COLLECTITEM2,
  AudioPath.SFX_COLLECTITEM3,
  AudioPath.SFX_COLLECTITEM4,
  AudioPath.SFX_COLLECTITEM5,
  AudioPath.SFX_COLLECTITEM6,
  AudioPath.SFX_COLLECTITEM7,
  AudioPath.SFX_COLLECTITEM8,
];

const TOP = mergeNotes.length - 1;
/**
 * In a long streak, the notes go down by this many steps and up again, because repeating the
 * highest note would be tiring.
 */
const TURN_BACK = 3;
/** A merge continues the streak if it follows the previous one within this many seconds. */
const STREAK_SECONDS = 1.6;

let lastMerge = Number.NEGATIVE_INFINITY;
let streak = 0;

/**
 * Plays the sound of a merge. The note is higher for items of a higher level, and for each merge
 * that quickly follows another.
 */
export function playMergeNote(level: number): void {
  streak = clock.time - lastMerge < STREAK_SECONDS ? streak + 1 : 0;
  lastMerge = clock.time;
  const step = Math.min(Math.max(level - 2, 0), TOP) + streak;
  const beyond = Math.max(step - TOP, 0) % (2 * TURN_BACK);
  const note = Math.min(step, TOP) - Math.min(beyond, 2 * TURN_BACK - beyond);
  uiSound.play(mergeNotes[note] as string);
}
