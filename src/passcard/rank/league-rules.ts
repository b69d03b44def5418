/* The weekly league, as the game draws it and the server settles it. */

export const GRADES = 10;
/** Players in one group. */
export const LEAGUE_SIZE = 12;

export interface Zones {
  /** Ranks up to this one move up a grade; 0 in the highest. */
  readonly lastUp: number;
  /** Ranks from this one on move down; infinite in the lowest. */
  readonly firstDown: number;
}

export function zonesOf(grade: number): Zones {
  if (grade <= 1) return { lastUp: 6, firstDown: Number.POSITIVE_INFINITY };
  return grade >= GRADES ? { lastUp: 0, firstDown: 7 } : { lastUp: 3, firstDown: 10 };
}

/** By how many grades a player moves who ends the week on this rank. */
export function gradeChangeOf(grade: number, rank: number): 1 | 0 | -1 {
  const { lastUp, firstDown } = zonesOf(grade);
  if (rank >= 1 && rank <= lastUp) return 1;
  return rank >= firstDown ? -1 : 0;
}

/** Seconds from midnight until the day or week before is settled. */
export const SETTLEMENT_TIME = 5 * 3600;

/** A region that was chosen can be changed on Mondays, after the settlement. */
export const canChangeRegion = (secondsIntoWeek: number): boolean =>
  secondsIntoWeek > SETTLEMENT_TIME && secondsIntoWeek < 86_399;
