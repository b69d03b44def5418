import { CALENDAR_START } from '../../../content/calendar';
import { DAY } from '../../../src/core/calendar-time';
import { SETTLEMENT_TIME } from '../../../src/passcard/rank/league-rules';

export const HOUR = 3600;
export const WEEK = 7 * DAY;

/** The league's first week begins at midnight, five hours before the calendar starts. */
const FIRST_MONDAY = CALENDAR_START - SETTLEMENT_TIME;

export const weekAt = (time: number): number => Math.floor((time - FIRST_MONDAY) / WEEK);

export const startOfWeek = (week: number): number => FIRST_MONDAY + week * WEEK;

/**
 * Returns the start of the minute. Bots keep their scores within a minute, so that all readers can
 * share them.
 */
export const startOfMinute = (time: number): number => time - (time % 60);
