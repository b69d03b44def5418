import { hook } from './port';

/**
 * The clock may have been ahead while the server was silent, and what began in that time would last as
 * much longer. Whoever keeps times hears this as play begins, and whenever the clock was set back, and
 * sets those that lie ahead to the latest that they can be: `now`, in seconds, for what has happened, and
 * its whole length from now for what ends. When something last came that comes once a day may lie a day
 * ahead, as the clock can: that day has had its turn.
 */
export const timeLimits = hook<(now: number) => void>('timeLimits');

type Times<T> = { [Key in keyof T as T[Key] extends number ? Key : never]?: number };

/** Sets the times of a record that are later than these. */
export function limitTimes<T extends object>(record: T, latest: Times<T>): void {
  const times = record as Record<string, number>;
  for (const [key, limit] of Object.entries(latest as Record<string, number>)) {
    times[key] = Math.min(times[key] ?? 0, limit);
  }
}
