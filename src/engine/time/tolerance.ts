/** Seconds by which frames may miss a time that they add up to, and still count as there. */
export const TOLERANCE = 1e-6;
