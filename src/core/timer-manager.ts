import { registered, timers } from '../engine';
import { BaseManager } from './base-manager';

/** Always above 0, so that callers can use 0 for "no timer". */
export type TimerHandle = number;

/** Calls functions later. All times are in seconds of the frame clock. */
@registered('TimerManager')
export class TimerManager extends BaseManager {
  delayCall(delay: number, action: () => void): TimerHandle {
    return timers.delay(delay, action);
  }

  loopCall(delay: number, interval: number, action: () => void): TimerHandle {
    return timers.loop(delay, interval, action);
  }

  /** Calls `action` in the next frame, and then again after each `interval`. */
  loopCallWithoutDelay(interval: number, action: () => void): TimerHandle {
    return timers.loop(0, interval, action);
  }

  /**
   * Calls `action` after `delay`, and then again after each `interval`, until `done` returns true.
   * `done` is called after each action.
   */
  loopCallUntil(
    delay: number,
    interval: number,
    action: () => void,
    done: () => boolean,
  ): TimerHandle {
    return timers.loopUntil(delay, interval, action, done);
  }

  loopCallUntilWithDelay(interval: number, action: () => void, done: () => boolean): TimerHandle {
    return timers.loopUntil(interval, interval, action, done);
  }

  nextFrameCall(action: () => void): TimerHandle {
    return timers.nextFrame(action);
  }

  cancel(handle: TimerHandle | null | undefined): void {
    timers.cancel(handle);
  }
}
