import { CALENDAR_START } from '../../../content/calendar';
import { DAY } from '../../../src/core/calendar-time';
import { SETTLEMENT_TIME } from '../../../src/passcard/rank/league-rules';

export const HOUR = 3600;
export const WEEK = 7 * DAY;

/**
 * Start of the league's first week. Its weeks begin at midnight, while the calendar starts at 05:00
 * on the same day.
 */
const FIRST_MONDAY = CALENDAR_START - SETTLEMENT_TIME;

export const weekAt = (time: number): number => Math.floor((time - FIRST_MONDAY) / WEEK);

export const startOfWeek = (week: number): number => FIRST_MONDAY + week * WEEK;

/**
 * Returns the start of the minute. The scores of bots change only once a minute, so that one
 * calculated list serves all players who ask within this minute.
 */
export const startOfMinute = (time: number): number => time - (time % 60);
