export interface EnergyRule {
  /** Energy recovers up to this amount. Gifts can exceed it. */
  readonly cap: number;
  readonly secondsAPoint: number;
}

/**
 * A rule that applies until the timestamp `until`, in seconds. Then the next rule takes over, for
 * example because a weekly pass has ended.
 */
export interface EnergyStretch extends EnergyRule {
  readonly until: number;
}

export interface Energy {
  readonly amount: number;
  /**
   * When the wait for the next point began, as a timestamp in seconds. 0 if no energy is missing.
   */
  readonly since: number;
  /** Seconds until the next point. 0 if the energy is full. */
  readonly left: number;
}

/**
 * Tolerance for rounding errors. Shares of a point are added up, and rounding must not cost a whole
 * point.
 */
const EPSILON = 1e-6;

/**
 * Returns the energy at the timestamp `now`, including what recovered while the player was away.
 * Each stretch of that time follows its own rule. If a stretch ends while a point is still
 * recovering, the rest of that point follows the next rule. If the clock was set back, the wait for
 * the next point starts again.
 */
export function energyAt(
  { amount, since }: Pick<Energy, 'amount' | 'since'>,
  now: number,
  stretches: readonly EnergyStretch[],
): Energy {
  let time = since > 0 && since <= now ? since : now;
  let next = { amount, since: time, left: 0 };
  /** The part of the next point that has recovered already, from 0 to 1. */
  let share = 0;
  for (const { until, cap, secondsAPoint } of stretches) {
    if (until <= time) continue;
    const end = Math.min(until, now);
    const come = share + (end - time) / secondsAPoint;
    const points = Math.max(0, Math.min(Math.floor(come + EPSILON), cap - next.amount));
    const isFull = next.amount + points >= cap;
    share = isFull ? 0 : Math.max(0, come - points);
    const waited = Math.floor(share * secondsAPoint + EPSILON);
    next = {
      amount: next.amount + points,
      since: isFull ? end : points > 0 ? end - waited : next.since,
      left: isFull ? 0 : Math.ceil((1 - share) * secondsAPoint - EPSILON),
    };
    time = end;
    if (until > now) break;
  }
  return next.left === 0 ? { ...next, since: 0 } : next;
}
