/** How long something takes or lasts, in the few characters that a button has room for. */
const DAY = '天';
const HOUR = '时';
const MINUTE = '分';
const SECOND = '秒';
const units = [
  [86400, DAY],
  [3600, HOUR],
  [60, MINUTE],
] as const;

export interface TimeComponents {
  readonly day: number;
  readonly hour: number;
  readonly minute: number;
  readonly second: number;
}

export function formatTimeToComponents(seconds: number): TimeComponents {
  const day = Math.floor(seconds / 86400);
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
    const days = Math.floor(seconds / 86400);
    return `${days}${DAY}${hours - 24 * days}${HOUR}`;
  }
  return hours > 0 ? `${hours}${HOUR}${minute}${MINUTE}` : `${minute}${MINUTE}`;
}

/** The two largest units, or one when short; seconds only below a minute. */
export function formatActivityButtonTime(seconds: number, short = false): string {
  if (short) return formatInOneUnit(seconds);
  const { day, hour, minute, second } = formatTimeToComponents(seconds);
  if (day > 0) return `${day}${DAY}${hour}${HOUR}`;
  if (hour > 0) return `${hour}${HOUR}${minute}${MINUTE}`;
  return minute > 0 ? `${minute}${MINUTE}` : `${second}${SECOND}`;
}

/** Rounded up: what was just bought for seven days has seven days left, not six. */
function formatInOneUnit(seconds: number): string {
  const [size, unit] = units.find((one) => seconds >= one[0]) ?? [1, SECOND];
  return `${Math.ceil(seconds / size)}${unit}`;
}

export function formatSpaceTravelTime(seconds: number): string {
  const { day, hour, minute, second } = formatTimeToComponents(seconds);
  if (day > 0) return `${day}${DAY}${hour}${HOUR}`;
  if (hour > 0) return `${hour}${HOUR}${minute}${MINUTE}`;
  return minute > 0 ? `${minute}${MINUTE}${second}${SECOND}` : `${second}${SECOND}`;
}

/** "05:03" or "26:05:03"; hours are not limited to a day. */
export function formatTimeWithoutUnit(seconds: number, hoursOnly = false): string {
  const two = (value: number): string => String(value).padStart(2, '0');
  const hours = Math.floor(seconds / 3600);
  const { minute, second } = formatTimeToComponents(seconds);
  if (hours > 0) return hoursOnly ? two(hours) : `${two(hours)}:${two(minute)}:${two(second)}`;
  return `${two(minute)}:${two(second)}`;
}
