/**
 * The game's only source of randomness, so that a test or a replay can make it predictable. `next`
 * returns at least 0 and less than 1.
 */
export const random = {
  next: (): number => Math.random(),

  /** Returns an integer from `low` to `high`, both included. */
  integerBetween(low: number, high: number): number {
    return low + Math.floor(random.next() * (high - low + 1));
  },
};
