/** Hours east of UTC. The game's days and weeks follow this time zone, wherever the device is. */
export const ChineseTimeZone = 8;

/** In seconds. */
export const DAY = 86_400;
export const DAY_MS = 1000 * DAY;
const HOUR_MS = 3_600_000;

/** A moment, with the date and time that a clock in a fixed time zone shows. */
export class CalendarTime {
  private readonly wall: Date;

  constructor(
    /** Milliseconds since 1970, UTC. */
    readonly time: number,
    readonly zoneHours = ChineseTimeZone,
  ) {
    this.wall = new Date(time + zoneHours * HOUR_MS);
  }

  get year(): number {
    return this.wall.getUTCFullYear();
  }
  /** January is 0. */
  get monthIndex(): number {
    return this.wall.getUTCMonth();
  }
  get day(): number {
    return this.wall.getUTCDate();
  }
  /** Sunday is 0. */
  get weekday(): number {
    return this.wall.getUTCDay();
  }
  get hour(): number {
    return this.wall.getUTCHours();
  }
  get minute(): number {
    return this.wall.getUTCMinutes();
  }
  get second(): number {
    return this.wall.getUTCSeconds();
  }
  get millisecond(): number {
    return this.wall.getUTCMilliseconds();
  }
  /** Whole seconds since 1970, the same unit as the game's clock. */
  get timestamp(): number {
    return Math.floor(this.time / 1000);
  }

  withTimeOfDay(hours: number, minutes: number, seconds: number): CalendarTime {
    const wall = new Date(this.wall).setUTCHours(hours, minutes, seconds, 0);
    return new CalendarTime(wall - this.zoneHours * HOUR_MS, this.zoneHours);
  }

  plusDays(days: number): CalendarTime {
    return new CalendarTime(this.time + days * DAY_MS, this.zoneHours);
  }
}
