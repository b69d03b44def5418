import { clock, faults, registered } from '../engine';
import { BaseManager } from './base-manager';
import { CalendarTime, ChineseTimeZone, DAY_MS } from './calendar-time';
import * as durations from './durations';
import { Entry } from './entry';
import { EventManager } from './event-manager';
import { PrefUtils } from './pref-utils';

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

/** Seconds after the return to the app in which the server may tell how long the phone slept. */
const SERVER_PATIENCE = 2;
/**
 * In ms, of all sleeps between two replies. More than this is rather a clock that was turned, and
 * believing it would put the next daily reset and every cool-down that far off. A real sleep is made
 * up for by the next reply.
 */
const LONGEST_SLEEP = DAY_MS;
/** The preference with the second up to which the device's clock was last believed. */
const BELIEVED_UNTIL = 'device_clock_believed_until';

/**
 * The game's clock: the server's time, carried on in real time between its replies. Players can turn
 * the device's clock, so that is asked one thing only: how long the phone slept, if the server is silent.
 */
@registered('TickManager')
export class TickManager extends BaseManager {
  static timeMS = 0;
  static lastTimeMS = 0;
  /** The developer panel set the clock by hand; the server no longer does. */
  static isLocal = false;
  /** How often the app has come back from the background. */
  static wakeUps = 0;
  private static mLoginTimestamp = 0;

  /** Seconds of the coming frame that had passed when the clock was set. */
  private static counted = 0;
  /** From leaving the app until the sleep is accounted for: this clock less the device's, in ms. */
  private static deviceOffset: number | null = null;
  /** Ms of sleep since the last reply, for which there is only the device's word. */
  private static unconfirmed = 0;
  private static isAway = false;
  private static secondListeners: TickListener[] = [];
  private static millisecondListeners: TickListener[] = [];

  private awakeFor = 0;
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

  static registerTickTokListener(kind: TickTokSecond, action: TickAction, target: unknown): void {
    const key = TickManager.listKey(kind);
    TickManager[key] = [...TickManager[key], { action, target }];
  }

  static unregisterTickTokListener(kind: TickTokSecond, action: TickAction, target: unknown): void {
    const key = TickManager.listKey(kind);
    const listener = TickManager[key].find((one) => one.action === action && one.target === target);
    if (!listener) return;
    listener.action = null;
    TickManager[key] = TickManager[key].filter((one) => one !== listener);
  }

  /** Weekday and month of the device's date: a key that recurs, for daily preferences. */
  getCurDayMonth(): string {
    return `${this.curDate.getDay()}${this.curDate.getMonth()}`;
  }

  // ---- calendar, always in UTC+8 ----

  static getLocalTimeDate(zoneHours: number, seconds: number): CalendarTime {
    return new CalendarTime(seconds * 1000, zoneHours);
  }

  static dateEquals(a: CalendarTime, b: CalendarTime): boolean {
    return a.year === b.year && a.month === b.month && a.day === b.day;
  }

  static isSameDay(a: Moment, b: Moment): boolean {
    return TickManager.dateEquals(reading(a), reading(b));
  }

  static isTimeToday(seconds: number): boolean {
    return TickManager.isSameDay(seconds, TickManager.timestamp);
  }

  /** Days begun between two moments: one second apart counts as 1. */
  static dateBetweenInDays(a: Moment, b: Moment): number {
    return Math.ceil(Math.abs(reading(a).time - reading(b).time) / DAY_MS);
  }

  /** Monday, 00:00:00. */
  static weekStartTime(): number {
    const now = reading(TickManager.timestamp);
    return now.at(0, 0, 0).plusDays(-((now.weekday + 6) % 7)).timestamp;
  }

  /** Sunday, 23:59:59. */
  static weekEndTime(): number {
    const now = reading(TickManager.timestamp);
    return now.at(23, 59, 59).plusDays((7 - now.weekday) % 7).timestamp;
  }

  static isTimeThisWeek(seconds: number): boolean {
    return TickManager.weekStartTime() <= seconds && seconds <= TickManager.weekEndTime();
  }

  // ---- durations as text ----

  static readonly formatTimeToComponents = durations.formatTimeToComponents;
  static readonly formatTime = durations.formatTime;
  static readonly formatActivityButtonTime = durations.formatActivityButtonTime;
  static readonly formatSpaceTravelTime = durations.formatSpaceTravelTime;
  static readonly formatTimeWithoutUnit = durations.formatTimeWithoutUnit;

  // ---- life ----

  protected override onInit(): void {
    TickManager.secondListeners = [];
    TickManager.millisecondListeners = [];
    TickManager.lastTimeMS = TickManager.timeMS;
    TickManager.isAway = false;
    TickManager.deviceOffset = null;
  }

  override onGameStart(): void {
    TickManager.mLoginTimestamp = TickManager.timestamp;
  }

  override onDestroy(): void {
    TickManager.secondListeners = [];
    TickManager.millisecondListeners = [];
  }

  override onAppEnterBackground(): void {
    TickManager.isAway = true;
    const now = TickManager.timeMS + (clock.sinceFrame - TickManager.counted) * 1000;
    TickManager.deviceOffset ??= now - clock.wallTime();
  }

  override onAppEnterForeground(): void {
    TickManager.isAway = false;
    TickManager.wakeUps++;
    this.awakeFor = 0;
  }

  protected override onUpdate(delta: number): void {
    const real = Math.max(clock.realDelta - TickManager.counted, 0) * 1000;
    const elapsed = Math.max(real, this.missedInSleep(delta));
    TickManager.counted = 0;
    TickManager.timeMS += elapsed;
    this.checkSecond();
    for (const listener of TickManager.millisecondListeners) {
      tell(listener, elapsed, TickManager.timeMS);
    }
  }

  /** In ms. The steady clock of a phone stands still in deep sleep; only its own clock goes on. */
  private missedInSleep(delta: number): number {
    const { deviceOffset, isAway } = TickManager;
    if (deviceOffset === null || isAway) return 0;
    this.awakeFor += delta;
    if (this.awakeFor < SERVER_PATIENCE) return 0;
    TickManager.deviceOffset = null;
    const missed = clock.wallTime() + deviceOffset - TickManager.timeMS;
    // Time that the server has taken back must pass first, or each turn of the clock would refill energy.
    const isInDebt = TickManager.timestamp < PrefUtils.getInt(BELIEVED_UNTIL, 0);
    if (missed <= 0 || isInDebt || TickManager.unconfirmed + missed > LONGEST_SLEEP) return 0;
    TickManager.unconfirmed += missed;
    PrefUtils.setInt(BELIEVED_UNTIL, Math.floor((TickManager.timeMS + missed) / 1000));
    return missed;
  }

  private checkSecond(): void {
    if (TickManager.lastTimeMS <= 0) {
      TickManager.lastTimeMS = TickManager.timeMS;
      return;
    }
    const waited = TickManager.timeMS - TickManager.lastTimeMS;
    if (waited <= 1000) return;
    const seconds = Math.floor(waited / 1000);
    for (const listener of TickManager.secondListeners) {
      tell(listener, seconds, TickManager.timestamp);
    }
    this.curDate.setTime(TickManager.timeMS);
    this.lastDate.setTime(TickManager.lastTimeMS);
    TickManager.lastTimeMS = TickManager.timeMS;
    if (this.curDate.getDate() !== this.lastDate.getDate()) {
      EventManager.dispatch(DayChangeEvent);
    }
  }

  private static listKey(kind: TickTokSecond): 'secondListeners' | 'millisecondListeners' {
    return kind === TickTokSecond.S ? 'secondListeners' : 'millisecondListeners';
  }

  private static setTime(seconds: number): void {
    TickManager.timeMS = seconds * 1000;
    TickManager.counted = clock.sinceFrame;
    TickManager.unconfirmed = 0;
    TickManager.deviceOffset = TickManager.isAway ? TickManager.timeMS - clock.wallTime() : null;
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
