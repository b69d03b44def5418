import { tunables } from '../../config/tunables';

export const CARD_LEVELS = [1, 2, 3, 4, 5] as const;
/** With this much luck, the next merge gives the wished card. */
export const FULL_LUCK = 100;
export const ODDS_TOTAL = 1000;

const shares = ['wishOneMoon', 'wishTwoMoons', 'wishThreeMoons', 'wishFourMoons'] as const;

export const luckPerMerge = (): number => tunables.wishLuckRise;

export function luckAfterMerge(luck: number): number {
  const sum = luck + luckPerMerge();
  return sum > FULL_LUCK ? 0 : sum;
}

/**
 * Returns the odds of each card level, as shares of `ODDS_TOTAL`. The highest level gets what the
 * others leave.
 */
export function cardLevelOdds(): number[] {
  let left = ODDS_TOTAL;
  const odds = shares.map((name) => {
    const share = Math.min(left, tunables[name]);
    left -= share;
    return share;
  });
  return [...odds, left];
}

/** Returns the card level for a random whole number from 0 to below `ODDS_TOTAL`. */
export function findLevelByPossibility(roll: number): number {
  let bound = 0;
  for (const [index, share] of cardLevelOdds().entries()) {
    bound += share;
    if (roll < bound) return index + 1;
  }
  return CARD_LEVELS.length;
}
