export interface Energy {
  readonly amount: number;
  /** Second from which the next point counts; 0 while none is on its way. */
  readonly since: number;
  /** Seconds until the next point; 0 when nothing is missing. */
  readonly left: number;
}

/** What became of the energy by now. Time away counts; a clock that went back starts the wait anew. */
export function recoverEnergy(
  { amount, since }: Pick<Energy, 'amount' | 'since'>,
  now: number,
  cap: number,
  secondsAPoint: number,
): Energy {
  if (amount >= cap) return { amount, since: 0, left: 0 };
  const begun = since > 0 && since <= now ? since : now;
  const points = Math.floor((now - begun) / secondsAPoint);
  if (amount + points >= cap) return { amount: cap, since: 0, left: 0 };
  const next = begun + points * secondsAPoint;
  return { amount: amount + points, since: next, left: next + secondsAPoint - now };
}
