import { tunable } from '../../config/tunables';

export const CARD_LEVELS = [1, 2, 3, 4, 5] as const;
/** A merge that begins with this much luck gives the wish. */
export const FULL_LUCK = 100;
export const ODDS_TOTAL = 1000;

const weightRows = ['30204', '30205', '30206', '30207'] as const;

export const luckRise = (): number => tunable('30203', 0);

/** The meter begins anew when it runs over. */
export function luckAfter(luck: number): number {
  const sum = luck + luckRise();
  return sum > FULL_LUCK ? 0 : sum;
}

/** Of `ODDS_TOTAL`, for each of `CARD_LEVELS`. The highest level takes what the others leave. */
export function levelOdds(): number[] {
  let left = ODDS_TOTAL;
  const odds = weightRows.map((row) => {
    const share = Math.min(left, tunable(row, 0));
    left -= share;
    return share;
  });
  return [...odds, left];
}

/** `roll` is a whole number below `ODDS_TOTAL`. */
export function findLevelByPossibility(roll: number): number {
  let bound = 0;
  for (const [index, share] of levelOdds().entries()) {
    bound += share;
    if (roll < bound) return index + 1;
  }
  return CARD_LEVELS.length;
}
