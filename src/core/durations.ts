import { DAY } from './calendar-time';

/* Formats durations in the few characters that fit on a button. */

const names = { day: '天', hour: '时', minute: '分', second: '秒' } as const;
/**
 * Seconds, short name, and name within a sentence. In a sentence, the short name can mislead:
 * "8时后" would be read as "after eight o'clock".
 */
const units = [
  [DAY, names.day, names.day],
  [3600, names.hour, '小时'],
  [60, names.minute, '分钟'],
] as const;

/** Seconds until something happens or ends. */
export type SecondsLeft = number;
export interface TimeComponents {
  readonly day: number;
  readonly hour: number;
  readonly minute: number;
  readonly second: number;
}

/**
 * Splits a duration into days, hours, minutes and seconds. Despite its name, this returns numbers,
 * not texts.
 */
export function formatTimeToComponents(seconds: number): TimeComponents {
  const day = Math.floor(seconds / DAY);
  return {
    day,
    hour: Math.floor(seconds / 3600) - 24 * day,
    minute: Math.floor((seconds % 3600) / 60),
    second: Math.floor(seconds % 60),
  };
}

/**
 * Formats a duration without its seconds, and with days only above 24 hours. If `largestUnitOnly`
 * is set, the duration is rounded to one unit.
 */
export function formatTime(seconds: number, largestUnitOnly = false): string {
  if (largestUnitOnly) return formatInOneUnit(seconds);
  const { minute } = formatTimeToComponents(seconds);
  const hours = Math.floor(seconds / 3600);
  if (hours > 24) {
    const days = Math.floor(seconds / DAY);
    return `${days}${names.day}${hours - 24 * days}${names.hour}`;
  }
  return hours > 0 ? `${hours}${names.hour}${minute}${names.minute}` : `${minute}${names.minute}`;
}

/**
 * Shows the two largest units, or only the largest if `largestUnitOnly` is set or less than an hour
 * is left.
 */
export function formatActivityButtonTime(seconds: number, largestUnitOnly = false): string {
  if (largestUnitOnly) return formatInOneUnit(seconds);
  const { day, hour, minute, second } = formatTimeToComponents(seconds);
  if (day > 0) return `${day}${names.day}${hour}${names.hour}`;
  if (hour > 0) return `${hour}${names.hour}${minute}${names.minute}`;
  return minute > 0 ? `${minute}${names.minute}` : `${second}${names.second}`;
}

/**
 * Rounds to the nearest whole number. So a seven-day pass still shows seven days right after the
 * purchase, and 61 minutes don't become two hours.
 */
function formatInOneUnit(seconds: number, isInSentence = false): string {
  const { second } = names;
  const [size, unit, word] = units.find((one) => seconds >= one[0]) ?? [1, second, second];
  return `${Math.round(seconds / size)}${isInSentence ? word : unit}`;
}

/** Formats the time until something begins or ends, for use within a sentence. */
export const formatWaitInSentence = (seconds: number): string => formatInOneUnit(seconds, true);

/**
 * Like `formatActivityButtonTime`, but adds the seconds to the minutes if less than an hour is
 * left.
 */
export function formatSpaceTravelTime(seconds: number): string {
  const text = formatActivityButtonTime(seconds);
  if (seconds < 60 || seconds >= 3600) return text;
  return `${text}${formatTimeToComponents(seconds).second}${names.second}`;
}

/**
 * Returns "05:03" or "26:05:03". The hours can exceed 24. With `onlyHoursFromOneHour`, a
 * duration of one hour or more shows only its hours.
 */
export function formatTimeWithoutUnit(seconds: number, onlyHoursFromOneHour = false): string {
  const two = (value: number): string => String(value).padStart(2, '0');
  const hours = Math.floor(seconds / 3600);
  const { minute, second } = formatTimeToComponents(seconds);
  if (hours > 0)
    return onlyHoursFromOneHour ? two(hours) : `${two(hours)}:${two(minute)}:${two(second)}`;
  return `${two(minute)}:${two(second)}`;
}
