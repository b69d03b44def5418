import { DAY } from '../../core/calendar-time';

/**
 * The days of the task pass begin at 05:00 on the device's clock. All times in this file are in
 * seconds.
 */
const RENEWAL_HOUR = 5;

export const RUN_DAYS = 28;
/**
 * Seconds from the end of play, at 05:00, until midnight. In this time, players can still claim
 * rewards and buy tracks.
 */
export const CLAIM_TIME = 19 * 3600;

const REMEDY_FROM = 3 * DAY;
const REMEDY_STEP = 2 * DAY;
const MAX_REMEDY_FACTOR = 5;

/** Returns 05:00 on the date of `moment`, or on the date that is `daysLater` days later. */
export function renewalTimeOn(moment: number, daysLater = 0): number {
  const date = new Date(moment * 1000);
  date.setDate(date.getDate() + daysLater);
  return date.setHours(RENEWAL_HOUR, 0, 0, 0) / 1000;
}

export const nextRenewalTime = (moment: number): number =>
  renewalTimeOn(moment, moment < renewalTimeOn(moment) ? 0 : 1);

/**
 * Returns when a catch-up set of tasks ends that began at `setStart`. It lasts a day, and at least
 * until 05:00 on the next date. If it ended earlier, the following set would be replaced at 05:00,
 * after only a few hours.
 */
export const endOfCatchUpSet = (setStart: number): number =>
  Math.max(setStart + DAY + 1, renewalTimeOn(setStart, 1));

/**
 * Returns the factor for the points of a set of tasks that comes `absenceSeconds` after the
 * previous set. It rises with the length of the absence, so that players can catch up.
 */
export const pointsFactorAfter = (absenceSeconds: number): number =>
  absenceSeconds < REMEDY_FROM
    ? 1
    : Math.min(Math.ceil(absenceSeconds / REMEDY_STEP), MAX_REMEDY_FACTOR);
