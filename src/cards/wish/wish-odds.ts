import { tunables } from '../../config/tunables';

export const CARD_LEVELS = [1, 2, 3, 4, 5] as const;
/** A merge that begins with this much luck gives the wish. */
export const FULL_LUCK = 100;
export const ODDS_TOTAL = 1000;

const shares = ['wishOneMoon', 'wishTwoMoons', 'wishThreeMoons', 'wishFourMoons'] as const;

export const luckPerMerge = (): number => tunables.wishLuckRise;

/** The meter begins anew when it runs over. */
export function luckAfterMerge(luck: number): number {
  const sum = luck + luckPerMerge();
  return sum > FULL_LUCK ? 0 : sum;
}

/** Of `ODDS_TOTAL`, for each of `CARD_LEVELS`. The highest level takes what the others leave. */
export function levelOdds(): number[] {
  let left = ODDS_TOTAL;
  const odds = shares.map((name) => {
    const share = Math.min(left, tunables[name]);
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
