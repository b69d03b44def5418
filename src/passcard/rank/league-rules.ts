/*
 * The rules of the weekly league. The game shows them, and the server settles each week by them.
 */

export const GRADES = 10;
/** Players in one weekly group. */
export const LEAGUE_SIZE = 12;

export interface Zones {
  /** Places up to this one move up a grade; 0 in the highest grade. */
  readonly lastUp: number;
  /** Places from this one on move down a grade; infinite in the lowest grade. */
  readonly firstDown: number;
}

export function zonesOf(grade: number): Zones {
  if (grade <= 1) return { lastUp: 6, firstDown: Number.POSITIVE_INFINITY };
  return grade >= GRADES ? { lastUp: 0, firstDown: 7 } : { lastUp: 3, firstDown: 10 };
}

/**
 * Returns whether a player who ends the week in this place moves a grade up (1) or down (−1), or
 * stays (0).
 */
export function gradeChangeOf(grade: number, rank: number): 1 | 0 | -1 {
  const { lastUp, firstDown } = zonesOf(grade);
  if (rank >= 1 && rank <= lastUp) return 1;
  return rank >= firstDown ? -1 : 0;
}

/** Seconds after midnight at which the settlement of the previous day or week ends. */
export const SETTLEMENT_TIME = 5 * 3600;

/**
 * Whether players can change their region now: only on Mondays, after the previous week was
 * settled. The first choice is possible at any time.
 */
export const canChangeRegion = (secondsIntoWeek: number): boolean =>
  secondsIntoWeek > SETTLEMENT_TIME && secondsIntoWeek < 86_399;
