import { clock } from '../engine';
import { DAY_MS } from './calendar-time';
import { PrefUtils } from './pref-utils';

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
 * The server's time, carried on in real time between its replies. Players can turn the device's
 * clock, so that is asked one thing only: how long the phone slept, if the server is silent.
 */
export class ServerClock {
  /** Milliseconds since 1970 at the running frame; from 0 until the server has told the time. */
  time = 0;

  /** Real seconds up to the running frame, whatever the clock makes of them. */
  private awake = 0;
  /** Seconds of the coming frame that had passed when the clock was set. */
  private counted = 0;
  /** From leaving the app until the sleep is accounted for: this clock less the device's, in ms. */
  private deviceOffset: number | null = null;
  /** Ms of sleep since the last reply, for which there is only the device's word. */
  private unconfirmed = 0;
  private isAway = false;
  private awakeFor = 0;
  /** How often the app has come back from the background. */
  private wakeUps = 0;

  /** Whole seconds. */
  get timestamp(): number {
    return Math.floor(this.time / 1000);
  }

  /** It is at least this late. The rest is a sleep for which there is only the device's word. */
  get leastTimestamp(): number {
    return Math.floor((this.time - this.unconfirmed) / 1000);
  }

  /** No sleep is still to be accounted for. */
  get isSure(): boolean {
    return this.deviceOffset === null;
  }

  /** Between two frames. */
  private get now(): number {
    return this.time + Math.max(clock.sinceFrame - this.counted, 0) * 1000;
  }

  /** Returns what tells the seconds since this call. After a pause nobody knows how many they are. */
  startWatch(): () => number {
    const seconds = () => this.awake + clock.sinceFrame;
    const [start, { wakeUps }] = [seconds(), this];
    return () => (wakeUps === this.wakeUps ? seconds() - start : Infinity);
  }

  /**
   * The server named this second in a reply that is at most `age` seconds old. As long as both can be
   * right the clock goes on as it is: otherwise each slow reply would set it back.
   */
  hear(seconds: number, age: number): void {
    const ahead = this.now / 1000 - seconds;
    if (ahead < 0 || ahead >= 1 + age) this.moveTo(seconds);
    // One from before a pause says nothing about how long the phone slept.
    if (age < Infinity) this.confirm();
  }

  set(seconds: number): void {
    this.moveTo(seconds);
    this.confirm();
  }

  leave(): void {
    this.isAway = true;
    this.deviceOffset ??= this.offset;
  }

  comeBack(): void {
    this.isAway = false;
    this.awakeFor = 0;
    this.wakeUps++;
  }

  /** Goes on by one frame. Returns the real milliseconds that it took. */
  advance(delta: number): number {
    const real = Math.max(clock.realDelta - this.counted, 0) * 1000;
    const elapsed = Math.max(real, this.missedInSleep(delta));
    this.counted = 0;
    this.awake += clock.realDelta;
    this.time += elapsed;
    return elapsed;
  }

  private get offset(): number {
    return this.now - clock.wallTime();
  }

  private moveTo(seconds: number): void {
    this.time = seconds * 1000;
    this.counted = clock.sinceFrame;
  }

  private confirm(): void {
    this.unconfirmed = 0;
    this.deviceOffset = this.isAway ? this.offset : null;
  }

  /** In ms. The steady clock of a phone stands still in deep sleep; only its own clock goes on. */
  private missedInSleep(delta: number): number {
    const { deviceOffset, isAway } = this;
    if (deviceOffset === null || isAway) return 0;
    this.awakeFor += delta;
    if (this.awakeFor < SERVER_PATIENCE) return 0;
    this.deviceOffset = null;
    const missed = clock.wallTime() + deviceOffset - this.time;
    // Time that the server has taken back must pass first, or each turn of the clock would refill energy.
    const debt = PrefUtils.getInt(BELIEVED_UNTIL, 0) * 1000 - this.time;
    const isInDebt = debt > 0 && debt <= LONGEST_SLEEP;
    if (missed <= 0 || isInDebt || this.unconfirmed + missed > LONGEST_SLEEP) return 0;
    this.unconfirmed += missed;
    PrefUtils.setInt(BELIEVED_UNTIL, Math.floor((this.time + missed) / 1000));
    return missed;
  }
}
