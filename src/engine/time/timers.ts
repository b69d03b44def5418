import { callSafely } from '../base/errors';
import { type Clock, clock } from './clock';
import { TOLERANCE } from './tolerance';

interface Timer {
  readonly handle: number;
  readonly call: () => void;
  /** Seconds between two calls; negative for a single call. */
  readonly interval: number;
  /** Number of the frame in which the timer was added. */
  readonly frame: number;
  due: number;
}

const ONCE = -1;

/**
 * Makes calls later, in seconds of the frame clock. Calls that are due in the same frame are made
 * in the order in which they were added. A call is never made in the frame that added it, so code
 * that waits for an already resolved promise continues first. All methods that add a call return a
 * handle above 0 for `cancel`.
 */
export class Timers {
  private time = 0;
  private lastHandle = 0;
  private readonly timers = new Map<number, Timer>();

  constructor(private readonly frames: Clock) {
    frames.on('motion', this.advance, this);
  }

  delay(seconds: number, call: () => void): number {
    return this.add(seconds, ONCE, call);
  }

  nextFrame(call: () => void): number {
    return this.add(0, ONCE, call);
  }

  /**
   * Calls `call` after `firstDelay` seconds, and then every `interval` seconds. A frame that is
   * longer than the interval causes only one call.
   */
  loop(firstDelay: number, interval: number, call: () => void): number {
    return this.add(firstDelay, Math.max(interval, 0), call);
  }

  /** Like `loop`, but ends when `isDone` returns true. This is checked after each call. */
  loopUntil(firstDelay: number, interval: number, call: () => void, isDone: () => boolean): number {
    const handle = this.loop(firstDelay, interval, () => {
      call();
      if (isDone()) this.cancel(handle);
    });
    return handle;
  }

  sleep(seconds: number): Promise<void> {
    return new Promise((resolve) => {
      this.delay(seconds, resolve);
    });
  }

  /** Resolves to the result of `work`, or to null if that takes longer than `seconds`. */
  async withTimeout<T>(seconds: number, work: Promise<T>): Promise<T | null> {
    let limit = 0;
    const silence = new Promise<null>((resolve) => {
      limit = this.delay(seconds, () => resolve(null));
    });
    return Promise.race([work, silence]).finally(() => this.cancel(limit));
  }

  /** Ignores 0, null and handles of timers that have ended. */
  cancel(handle: number | null | undefined): void {
    this.timers.delete(handle ?? 0);
  }

  cancelAll(): void {
    this.timers.clear();
  }

  private add(first: number, interval: number, call: () => void): number {
    const handle = ++this.lastHandle;
    const { frame } = this.frames;
    this.timers.set(handle, { handle, call, interval, frame, due: this.time + first });
    return handle;
  }

  private advance(delta: number): void {
    if (this.timers.size === 0) return;
    this.time += delta;
    this.timers.forEach(this.callIfDue, this);
  }

  private callIfDue(timer: Timer): void {
    const late = this.time + TOLERANCE - timer.due;
    if (late < 0 || timer.frame === this.frames.frame) return;
    if (timer.interval === ONCE) this.timers.delete(timer.handle);
    else if (timer.interval === 0) timer.due = this.time;
    else timer.due += timer.interval * (Math.floor(late / timer.interval) + 1);
    callSafely('A timer', timer.call);
  }
}

export const timers = new Timers(clock);
