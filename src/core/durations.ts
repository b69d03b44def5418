import { DAY } from './calendar-time';

/* How long something takes or lasts, in the few characters that a button has room for. */

const names = { day: '天', hour: '时', minute: '分', second: '秒' } as const;
/** With the names that they have within a sentence, where "8时后" would be read as after eight o'clock. */
const units = [
  [DAY, names.day, names.day],
  [3600, names.hour, '小时'],
  [60, names.minute, '分钟'],
] as const;

export interface TimeComponents {
  readonly day: number;
  readonly hour: number;
  readonly minute: number;
  readonly second: number;
}

export function formatTimeToComponents(seconds: number): TimeComponents {
  const day = Math.floor(seconds / DAY);
  return {
    day,
    hour: Math.floor(seconds / 3600) - 24 * day,
    minute: Math.floor((seconds % 3600) / 60),
    second: Math.floor(seconds % 60),
  };
}

/** Days only above 24 hours; never seconds. */
export function formatTime(seconds: number, short = false): string {
  if (short) return formatInOneUnit(seconds);
  const { minute } = formatTimeToComponents(seconds);
  const hours = Math.floor(seconds / 3600);
  if (hours > 24) {
    const days = Math.floor(seconds / DAY);
    return `${days}${names.day}${hours - 24 * days}${names.hour}`;
  }
  return hours > 0 ? `${hours}${names.hour}${minute}${names.minute}` : `${minute}${names.minute}`;
}

/** The two largest units, or one when short or below an hour. */
export function formatActivityButtonTime(seconds: number, short = false): string {
  if (short) return formatInOneUnit(seconds);
  const { day, hour, minute, second } = formatTimeToComponents(seconds);
  if (day > 0) return `${day}${names.day}${hour}${names.hour}`;
  if (hour > 0) return `${hour}${names.hour}${minute}${names.minute}`;
  return minute > 0 ? `${minute}${names.minute}` : `${second}${names.second}`;
}

/** Rounded: what was just bought for seven days has seven days left, and 61 minutes aren't two hours. */
function formatInOneUnit(seconds: number, isInSentence = false): string {
  const { second } = names;
  const [size, unit, word] = units.find((one) => seconds >= one[0]) ?? [1, second, second];
  return `${Math.round(seconds / size)}${isInSentence ? word : unit}`;
}

/** Within a sentence: the time until something begins or ends. */
export const formatWait = (seconds: number): string => formatInOneUnit(seconds, true);

/** The two largest units, also below an hour. */
export function formatSpaceTravelTime(seconds: number): string {
  const text = formatActivityButtonTime(seconds);
  if (seconds < 60 || seconds >= 3600) return text;
  return `${text}${formatTimeToComponents(seconds).second}${names.second}`;
}

/** "05:03" or "26:05:03"; hours are not limited to a day. */
export function formatTimeWithoutUnit(seconds: number, hoursOnly = false): string {
  const two = (value: number): string => String(value).padStart(2, '0');
  const hours = Math.floor(seconds / 3600);
  const { minute, second } = formatTimeToComponents(seconds);
  if (hours > 0) return hoursOnly ? two(hours) : `${two(hours)}:${two(minute)}:${two(second)}`;
  return `${two(minute)}:${two(second)}`;
}
