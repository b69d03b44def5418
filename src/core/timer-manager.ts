import { registered, timers } from '../engine';
import { BaseManager } from './base-manager';

/** A number above 0; callers keep 0 when they hold no timer. */
export type TimerHandle = number;

/** Calls for later, in seconds of the frame clock. */
@registered('TimerManager')
export class TimerManager extends BaseManager {
  delayCall(delay: number, action: () => void): TimerHandle {
    return timers.delay(delay, action);
  }

  loopCall(delay: number, interval: number, action: () => void): TimerHandle {
    return timers.loop(delay, interval, action);
  }

  /** The first call comes with the next frame. */
  loopCallWithoutDelay(interval: number, action: () => void): TimerHandle {
    return timers.loop(0, interval, action);
  }

  /** `done` is asked after each call. */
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
