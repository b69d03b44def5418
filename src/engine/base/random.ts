/** Chance has one source, so that a test or a replay can fix it. Values are in [0, 1). */
export const random = {
  next: (): number => Math.random(),

  /** A whole number from `low` to `high`, both included. */
  integerBetween(low: number, high: number): number {
    return low + Math.floor(random.next() * (high - low + 1));
  },
};
