import { faults, registered } from '../engine';
import { BaseManager } from './base-manager';
import { CalendarTime, ChineseTimeZone, DAY_MS } from './calendar-time';
import { Entry } from './entry';
import { EventManager } from './event-manager';

export enum TickTokSecond {
  /** Every frame: elapsed milliseconds, the clock's milliseconds. */
  MS = 1,
  /** After each second: elapsed whole seconds, the clock's second. */
  S = 2,
}

export const DayChangeEvent = 'day_change_event';

type TickAction = (elapsed: number, now: number) => void;

interface TickListener {
  action: TickAction | null;
  readonly target: unknown;
}

type Moment = CalendarTime | number;

/**
 * The game's clock: the server's time, carried on by the frames between its replies. It never reads
 * the device's clock, which players can turn.
 */
@registered('TickManager')
export class TickManager extends BaseManager {
  static timeMS = 0;
  static lastTimeMS = 0;
  /** The developer panel set the clock by hand; the server no longer does. */
  static isLocal = false;
  private static mLoginTimestamp = 0;

  private secondListeners: TickListener[] = [];
  private millisecondListeners: TickListener[] = [];
  private readonly curDate = new Date(TickManager.timeMS);
  private readonly lastDate = new Date(TickManager.timeMS);

  static get instance(): TickManager {
    return Entry.require(TickManager);
  }

  static get timestamp(): number {
    return Math.floor(TickManager.timeMS / 1000);
  }
  static get loginTimestamp(): number {
    return TickManager.mLoginTimestamp;
  }
  /** Seconds played since the game started. */
  static get onlineTime(): number {
    return TickManager.timestamp - TickManager.mLoginTimestamp;
  }

  static syncTimestamp(seconds: number): void {
    if (!TickManager.isLocal) TickManager.setTime(seconds);
  }

  static syncLocalTime(seconds: number): void {
    TickManager.isLocal = true;
    TickManager.setTime(seconds);
  }

  get timestamp(): number {
    return TickManager.timestamp;
  }

  registerTickTokListener(kind: TickTokSecond, action: TickAction, target: unknown): void {
    const key = this.listKey(kind);
    this[key] = [...this[key], { action, target }];
  }

  unregisterTickTokListener(kind: TickTokSecond, action: TickAction, target: unknown): void {
    const key = this.listKey(kind);
    const listener = this[key].find((one) => one.action === action && one.target === target);
    if (!listener) return;
    listener.action = null;
    this[key] = this[key].filter((one) => one !== listener);
  }

  /** Weekday and month of the device's date: a key that recurs, for daily preferences. */
  getCurDayMonth(): string {
    return `${this.curDate.getDay()}${this.curDate.getMonth()}`;
  }

  // ---- calendar, always in UTC+8 ----

  getLocalTimeDate(zoneHours: number, seconds: number): CalendarTime {
    return new CalendarTime(seconds * 1000, zoneHours);
  }

  dateEquals(a: CalendarTime, b: CalendarTime): boolean {
    return a.year === b.year && a.month === b.month && a.day === b.day;
  }

  isSameDay(a: Moment, b: Moment): boolean {
    return this.dateEquals(reading(a), reading(b));
  }

  isTimeToday(seconds: number): boolean {
    return this.isSameDay(seconds, this.timestamp);
  }

  /** Days begun between two moments: one second apart counts as 1. */
  dateBetweenInDays(a: Moment, b: Moment): number {
    return Math.ceil(Math.abs(reading(a).time - reading(b).time) / DAY_MS);
  }

  /** Monday, 00:00:00. */
  weekStartTime(): number {
    const now = reading(this.timestamp);
    return now.at(0, 0, 0).plusDays(-((now.weekday + 6) % 7)).seconds;
  }

  /** Sunday, 23:59:59. */
  weekEndTime(): number {
    const now = reading(this.timestamp);
    return now.at(23, 59, 59).plusDays((7 - now.weekday) % 7).seconds;
  }

  isTimeThisWeek(seconds: number): boolean {
    return this.weekStartTime() <= seconds && seconds <= this.weekEndTime();
  }

  // ---- life ----

  protected override onInit(): void {
    this.secondListeners = [];
    this.millisecondListeners = [];
    TickManager.lastTimeMS = TickManager.timeMS;
  }

  override onGameStart(): void {
    TickManager.mLoginTimestamp = TickManager.timestamp;
  }

  override onDestroy(): void {
    this.secondListeners = [];
    this.millisecondListeners = [];
  }

  protected override onUpdate(delta: number): void {
    const elapsed = delta * 1000;
    TickManager.timeMS += elapsed;
    this.checkSecond();
    for (const listener of this.millisecondListeners) {
      tell(listener, elapsed, TickManager.timeMS);
    }
  }

  private checkSecond(): void {
    if (TickManager.lastTimeMS <= 0) {
      TickManager.lastTimeMS = TickManager.timeMS;
      return;
    }
    const waited = TickManager.timeMS - TickManager.lastTimeMS;
    if (waited <= 1000) return;
    const seconds = Math.floor(waited / 1000);
    for (const listener of this.secondListeners) {
      tell(listener, seconds, this.timestamp);
    }
    this.curDate.setTime(TickManager.timeMS);
    this.lastDate.setTime(TickManager.lastTimeMS);
    TickManager.lastTimeMS = TickManager.timeMS;
    if (this.curDate.getDate() !== this.lastDate.getDate()) {
      EventManager.dispatch(DayChangeEvent);
    }
  }

  private listKey(kind: TickTokSecond): 'secondListeners' | 'millisecondListeners' {
    return kind === TickTokSecond.S ? 'secondListeners' : 'millisecondListeners';
  }

  private static setTime(seconds: number): void {
    TickManager.timeMS = seconds * 1000;
    TickManager.lastTimeMS = TickManager.timeMS;
  }
}

/** One that throws keeps the time neither from the others nor from going on. */
function tell({ action, target }: TickListener, elapsed: number, now: number): void {
  try {
    action?.call(target, elapsed, now);
  } catch (error) {
    faults.report(error, 'listener of the clock');
  }
}

const reading = (moment: Moment): CalendarTime =>
  typeof moment === 'number' ? new CalendarTime(moment * 1000, ChineseTimeZone) : moment;

declare module './event-name' {
  interface EventPayloads {
    [DayChangeEvent]: [];
  }
}
