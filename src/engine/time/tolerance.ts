/**
 * Tolerance in seconds when times are compared. Because of rounding, the lengths of several frames
 * can add up to slightly less than the time that has passed.
 */
export const TOLERANCE = 1e-6;
