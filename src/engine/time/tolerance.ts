/**
 * Seconds. Because of rounding, frame lengths may add up to slightly less than a time; within this
 * tolerance, the time counts as reached.
 */
export const TOLERANCE = 1e-6;
