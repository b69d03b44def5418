/** How energy comes back. */
export interface EnergyRule {
  /** It comes back up to here. */
  readonly cap: number;
  readonly secondsAPoint: number;
}

/** A rule, and the second at which the next one takes its place. */
export interface EnergyStretch extends EnergyRule {
  readonly until: number;
}

export interface Energy {
  readonly amount: number;
  /** Second from which the next point counts; 0 while none is on its way. */
  readonly since: number;
  /** Seconds until the next point; 0 when nothing is missing. */
  readonly left: number;
}

/** Shares of a point are added up, and rounding must not cost one. */
const EPSILON = 1e-6;

/**
 * What became of the energy by now. Time away counts, each stretch of it by its own rule, and a point that
 * is on its way as one ends goes on by the next. A clock that went back starts the wait anew.
 */
export function recoverEnergy(
  { amount, since }: Pick<Energy, 'amount' | 'since'>,
  now: number,
  stretches: readonly EnergyStretch[],
): Energy {
  let time = since > 0 && since <= now ? since : now;
  let next = { amount, since: time, left: 0 };
  /** How much of the next point is there. */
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
