import { CALENDAR_START } from '../../../content/calendar';
import { DAY } from '../../../src/core/calendar-time';
import { AWAKE, botFace, seededRandom } from '../ranks/bots';

/** A bot in a match. Its score depends only on these two values and the time. */
export interface Rival {
  readonly seed: number;
  /** Points on an average day. */
  readonly pace: number;
}

const SITTINGS_A_DAY = 6;
const GAP = AWAKE.seconds / SITTINGS_A_DAY;
/**
 * Seconds that a rival plays without a break. That is longer than a person would play, so that some
 * rival is always moving when the player looks.
 */
const SITTING = 40 * 60;
/**
 * Seconds that all rivals play at the start of a match, even at night, because they were online
 * when the match was created.
 */
const FIRST_SITTING = 15 * 60;

const clamp = (value: number, most: number): number => Math.min(Math.max(value, 0), most);

function awakeSeconds(time: number): number {
  const since = time - CALENDAR_START;
  const day = Math.floor(since / DAY);
  return day * AWAKE.seconds + clamp(since - day * DAY - AWAKE.from, AWAKE.seconds);
}

/**
 * Returns a rival's points at `time` in a match that began at `start`. They are whole numbers and
 * never fall.
 */
export function rivalPoints({ seed, pace }: Rival, start: number, time: number): number {
  // Returns a rival's total progress after a sitting, which is a time of play without a break.
  // `sitting` is its number, beginning with 0. Progress is measured in average sittings, because
  // some are busier than others.
  const after = (sitting: number) => sitting + 0.3 + 0.6 * seededRandom(seed, 2 * sitting);
  let played = after(0) * clamp((time - start) / FIRST_SITTING, 1);

  // The first sitting begins with the match. After half a `GAP` of waking time, one more sitting
  // follows in each `GAP`, at a random moment.
  const awake = awakeSeconds(time) - awakeSeconds(start) - GAP / 2;
  if (awake > 0) {
    const sitting = Math.floor(awake / GAP) + 1;
    const begins = (GAP - SITTING) * seededRandom(seed, 2 * sitting + 1);
    const share = clamp(((awake % GAP) - begins) / SITTING, 1);
    played = after(sitting - 1) + share * (after(sitting) - after(sitting - 1));
  }
  return Math.floor((pace * played) / SITTINGS_A_DAY);
}

/**
 * Creates one rival for each speed in `paces`. All have different pictures, as long as there are
 * enough pictures.
 */
export function drawRivals(paces: readonly number[], random: () => number): Rival[] {
  const pictures = new Set<string>();
  return paces.map((pace) => {
    for (let tries = 1; ; tries++) {
      const seed = Math.floor(random() * 2 ** 32);
      const { systemAvatar } = botFace(seed, 1);
      if (pictures.has(systemAvatar) && tries < 8) continue;
      pictures.add(systemAvatar);
      return { seed, pace };
    }
  });
}
