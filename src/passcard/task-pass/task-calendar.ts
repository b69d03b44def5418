import { DAY } from '../../core/calendar-time';

/** The task pass keeps its own days: they begin at 05:00 on the device's clock. All in seconds. */
const RENEWAL_HOUR = 5;

export const RUN_DAYS = 28;
/** After the end of play, until midnight, rewards can still be claimed and tracks bought. */
export const CLAIM_TIME = 19 * 3600;

const REMEDY_FROM = 3 * DAY;
const REMEDY_STEP = 2 * DAY;
const MAX_REMEDY_FACTOR = 5;

/** 05:00 of this moment's date, or of one so many days from it. */
export function renewalOn(moment: number, days = 0): number {
  const date = new Date(moment * 1000);
  date.setDate(date.getDate() + days);
  return date.setHours(RENEWAL_HOUR, 0, 0, 0) / 1000;
}

export const nextRenewal = (moment: number): number =>
  renewalOn(moment, moment < renewalOn(moment) ? 0 : 1);

/** A set for catching up stays a whole day, and never ends just before a renewal. */
export const remedyEnd = (moment: number): number =>
  Math.max(moment + DAY + 1, renewalOn(moment, 1));

/** How many times its points a set pays that comes this many seconds after the last one. */
export const remedyFactorAfter = (absence: number): number =>
  absence < REMEDY_FROM ? 1 : Math.min(Math.ceil(absence / REMEDY_STEP), MAX_REMEDY_FACTOR);
