import { guarded } from '../base/errors';
import { type Clock, clock } from './clock';
import { TOLERANCE } from './tolerance';

interface Timer {
  readonly handle: number;
  readonly call: () => void;
  /** Seconds between calls; negative for a single call. */
  readonly interval: number;
  /** The frame in which it was set up, if it has to wait for another one. */
  readonly setUpIn: number | null;
  due: number;
}

const ONCE = -1;

/**
 * Calls for later, in seconds of the frame clock. What is due in a frame is called in the order in
 * which it was set up, and never from inside the operation that set it up. Every operation gives a
 * handle above 0 for `cancel`.
 */
export class Timers {
  private time = 0;
  private lastHandle = 0;
  private lastInFrame = 0;
  private readonly timers = new Map<number, Timer>();

  constructor(private readonly frames: Clock) {
    frames.on('motion', this.advance, this);
  }

  delay(seconds: number, call: () => void): number {
    return this.add(seconds, ONCE, call);
  }

  /** Promises that wait for nothing have gone on by then, also when a touch has set it up. */
  nextFrame(call: () => void): number {
    return this.add(0, ONCE, call, this.frames.frame);
  }

  /** A frame that is longer than the interval brings one call, not several. */
  loop(first: number, interval: number, call: () => void): number {
    return this.add(first, Math.max(interval, 0), call);
  }

  /** Ends when `done` says so; it is asked after each call. */
  loopUntil(first: number, interval: number, call: () => void, done: () => boolean): number {
    const handle = this.loop(first, interval, () => {
      call();
      if (done()) this.cancel(handle);
    });
    return handle;
  }

  sleep(seconds: number): Promise<void> {
    return new Promise((resolve) => {
      this.delay(seconds, resolve);
    });
  }

  /** Waits for `work` no longer than that; null when it isn't done by then. */
  async atMost<T>(seconds: number, work: Promise<T>): Promise<T | null> {
    let limit = 0;
    const silence = new Promise<null>((resolve) => {
      limit = this.delay(seconds, () => resolve(null));
    });
    return Promise.race([work, silence]).finally(() => this.cancel(limit));
  }

  /** Handles of ended timers, 0 and the like are ignored. */
  cancel(handle: number | null | undefined): void {
    this.timers.delete(handle ?? 0);
  }

  cancelAll(): void {
    this.timers.clear();
  }

  private add(
    first: number,
    interval: number,
    call: () => void,
    setUpIn: number | null = null,
  ): number {
    const handle = ++this.lastHandle;
    this.timers.set(handle, { handle, call, interval, setUpIn, due: this.time + first });
    return handle;
  }

  private advance(delta: number): void {
    if (this.timers.size === 0) return;
    this.time += delta;
    this.lastInFrame = this.lastHandle;
    this.timers.forEach(this.callWhenDue, this);
  }

  private callWhenDue(timer: Timer): void {
    const late = this.time + TOLERANCE - timer.due;
    if (late < 0 || timer.handle > this.lastInFrame || timer.setUpIn === this.frames.frame) return;
    if (timer.interval === ONCE) this.timers.delete(timer.handle);
    else if (timer.interval === 0) timer.due = this.time;
    else timer.due += timer.interval * (Math.floor(late / timer.interval) + 1);
    guarded('A timer', timer.call);
  }
}

export const timers = new Timers(clock);
