import { clock, faults, registered } from '../engine';
import { BaseManager } from './base-manager';
import { CalendarTime, ChineseTimeZone, DAY_MS } from './calendar-time';
import * as durations from './durations';
import { Entry } from './entry';
import { EventManager } from './event-manager';
import { ServerClock } from './server-clock';

export enum TickTokSecond {
  /**
   * These listeners are called in every frame, with the elapsed milliseconds and the clock's time
   * in milliseconds.
   */
  MS = 1,
  /**
   * For listeners that are called after each second, with the elapsed whole seconds and the time of
   * the clock in seconds.
   */
  S = 2,
}

/** Sent when a new day has begun in UTC+8, before the listeners of that second are called. */
export const DayChangeEvent = 'day_change_event';

type TickAction = (elapsed: number, now: number) => void;

interface TickListener {
  action: TickAction | null;
  readonly target: unknown;
}

type Moment = CalendarTime | number;

/**
 * The time in the game, which all rules use. Each running game has its own clock, and the static
 * members read the clock of the current game. If no game is running, the time is 0.
 */
@registered('TickManager')
export class TickManager extends BaseManager {
  private readonly clock = new ServerClock();
  /**
   * Whether the clock was set by hand, in the developer panel or a test. The server no longer
   * changes it then.
   */
  private isLocal = false;
  private loginTimestamp = 0;
  /** The engine's `clock.time` when play began. */
  private loginTime = 0;
  /**
   * Real milliseconds since the listeners for seconds were last called. Setting the clock doesn't
   * change this value.
   */
  private sinceSecond = 0;
  private lastSecond = 0;
  private listeners: Readonly<Record<TickTokSecond, readonly TickListener[]>> = {
    [TickTokSecond.MS]: [],
    [TickTokSecond.S]: [],
  };

  static get instance(): TickManager {
    return Entry.require(TickManager);
  }

  static get timeMS(): number {
    return runningManager()?.clock.time ?? 0;
  }
  /** Whole seconds since 1970. */
  static get timestamp(): number {
    return runningManager()?.timestamp ?? 0;
  }
  /**
   * Whether the phone may have slept since the server's last reply, so that the game's clock is
   * late. Until the next reply, a wait that seems to continue may already be over.
   */
  static get mayClockBeLate(): boolean {
    const manager = runningManager();
    return manager !== null && !manager.isLocal && manager.clock.mayBeLate;
  }
  /** When play began, in seconds by the game's clock. */
  static get loginTimestamp(): number {
    return runningManager()?.loginTimestamp ?? 0;
  }
  /** Seconds played since the game started, without those that the app spent in the background. */
  static get onlineTime(): number {
    const manager = runningManager();
    return manager ? Math.floor(clock.time - manager.loginTime) : 0;
  }

  /**
   * Corrects the clock by the time in a server's reply. The clock stays as it is if the slowness of
   * the reply can explain the difference, or if it was set by hand.
   */
  static syncTimestamp(seconds: number, secondsSinceRequest = 0): void {
    const manager = runningManager();
    if (!manager?.isLocal) manager?.clock.correctByReplyTime(seconds, secondsSinceRequest);
  }

  /**
   * Sets the clock by hand, for tests and the developer panel. From then on, this game ignores the
   * server's time.
   */
  static syncLocalTime(manualTimestamp: number): void {
    const manager = TickManager.instance;
    manager.isLocal = true;
    manager.clock.setTime(manualTimestamp);
  }

  /**
   * Returns a function that measures the seconds since this call. It returns `Infinity` if the app
   * was in the background meanwhile.
   */
  static startStopwatch(): () => number {
    return runningManager()?.clock.startStopwatch() ?? (() => 0);
  }

  static registerTickTokListener(pace: TickTokSecond, action: TickAction, target: unknown): void {
    const { instance } = TickManager;
    const listeners = [...instance.listeners[pace], { action, target }];
    instance.listeners = { ...instance.listeners, [pace]: listeners };
  }

  static unregisterTickTokListener(pace: TickTokSecond, action: TickAction, target: unknown): void {
    const { instance } = TickManager;
    const listeners = instance.listeners[pace];
    const listener = listeners.find((one) => one.action === action && one.target === target);
    if (!listener) return;
    listener.action = null;
    const others = listeners.filter((one) => one !== listener);
    instance.listeners = { ...instance.listeners, [pace]: others };
  }

  get timestamp(): number {
    return this.clock.timestamp;
  }

  // ---- calendar, always in UTC+8 ----

  static getLocalTimeDate(zoneHours: number, seconds: number): CalendarTime {
    return new CalendarTime(seconds * 1000, zoneHours);
  }

  static dateEquals(a: CalendarTime, b: CalendarTime): boolean {
    return a.year === b.year && a.monthIndex === b.monthIndex && a.day === b.day;
  }

  static isSameDay(a: Moment, b: Moment): boolean {
    return TickManager.dateEquals(toCalendarTime(a), toCalendarTime(b));
  }

  static isTimeToday(seconds: number): boolean {
    return TickManager.isSameDay(seconds, TickManager.timestamp);
  }

  /** Returns the days between two moments, rounded up: one second apart counts as 1. */
  static dateBetweenInDays(a: Moment, b: Moment): number {
    return Math.ceil(Math.abs(toCalendarTime(a).time - toCalendarTime(b).time) / DAY_MS);
  }

  static dayStartTime(): number {
    return toCalendarTime(TickManager.timestamp).withTimeOfDay(0, 0, 0).timestamp;
  }

  /** Monday of this week at 00:00:00. */
  static weekStartTime(): number {
    const now = toCalendarTime(TickManager.timestamp);
    return now.withTimeOfDay(0, 0, 0).plusDays(-((now.weekday + 6) % 7)).timestamp;
  }

  /** Sunday of this week at 23:59:59. */
  static weekEndTime(): number {
    const now = toCalendarTime(TickManager.timestamp);
    return now.withTimeOfDay(23, 59, 59).plusDays((7 - now.weekday) % 7).timestamp;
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

  // ---- life cycle ----

  override onGameStart(): void {
    this.loginTimestamp = this.timestamp;
    this.loginTime = clock.time;
  }

  override onAppEnterBackground(): void {
    this.clock.noteAppLeft();
  }

  override onAppEnterForeground(): void {
    this.clock.noteAppReturned();
  }

  protected override onUpdate(): void {
    const elapsed = this.clock.advanceAndGetElapsed();
    this.sinceSecond += elapsed;
    if (this.sinceSecond > 1000) this.dispatchSecondAndNewDay();
    for (const listener of this.listeners[TickTokSecond.MS]) {
      callListener(listener, elapsed, this.clock.time);
    }
  }

  private dispatchSecondAndNewDay(): void {
    const seconds = Math.floor(this.sinceSecond / 1000);
    this.sinceSecond = 0;
    const { timestamp } = this;
    const isNewDate = !TickManager.isSameDay(this.lastSecond, timestamp);
    this.lastSecond = timestamp;
    if (isNewDate) EventManager.dispatch(DayChangeEvent);
    for (const listener of this.listeners[TickTokSecond.S])
      callListener(listener, seconds, timestamp);
  }
}

const runningManager = (): TickManager | null => Entry.getManager(TickManager);

/**
 * Calls a listener. If it throws, the error is only reported, so that the other listeners and the
 * clock continue.
 */
function callListener({ action, target }: TickListener, elapsed: number, now: number): void {
  try {
    action?.call(target, elapsed, now);
  } catch (error) {
    faults.report(error, 'A listener of the clock');
  }
}

const toCalendarTime = (moment: Moment): CalendarTime =>
  typeof moment === 'number' ? new CalendarTime(moment * 1000, ChineseTimeZone) : moment;

declare module './event-name' {
  interface EventPayloads {
    [DayChangeEvent]: [];
  }
}
