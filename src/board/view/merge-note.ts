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
/** How far a long streak turns back below the highest note, which would tire the ear. */
const TURN_BACK = 3;
/** In seconds: merges that follow each other faster climb the scale together. */
const STREAK_SECONDS = 1.6;

let lastMerge = Number.NEGATIVE_INFINITY;
let streak = 0;

/** Higher with the level of what was made, and with each merge that comes quickly after another. */
export function playMergeNote(level: number): void {
  streak = clock.time - lastMerge < STREAK_SECONDS ? streak + 1 : 0;
  lastMerge = clock.time;
  const step = Math.min(Math.max(level - 2, 0), TOP) + streak;
  const beyond = Math.max(step - TOP, 0) % (2 * TURN_BACK);
  const note = Math.min(step, TOP) - Math.min(beyond, 2 * TURN_BACK - beyond);
  uiSound.play(mergeNotes[note] as string);
}
