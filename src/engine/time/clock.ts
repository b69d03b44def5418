import { Emitter } from '../base/emitter';

/** The steps of a frame, in their order. */
interface ClockEvents {
  /**
   * Nodes are notified of the fingers' movements, so that whatever follows a finger moves in the
   * same frame.
   */
  input: [];
  /** In this step, timers and tweens run. */
  motion: [delta: number];
  /** Components run `start`, then `update`. */
  update: [delta: number];
  /** Components run `lateUpdate`, and sizes and positions get their final values. */
  settle: [delta: number];
  draw: [];
}

/**
 * The only source of time. The host calls `runFrameAt` for each frame of the screen; tests call
 * `runFrame`. Everything that moves, waits or counts depends on the steps of a frame, so it can be
 * run at any speed.
 */
export class Clock extends Emitter<ClockEvents> {
  /** Seconds that the game has run. Stops while the app is in the background. */
  time = 0;
  frame = 0;
  /**
   * Number of `draw` steps so far. A change between two of them becomes visible in the later one.
   */
  drawSteps = 0;
  /**
   * Length of the current frame in seconds, for everything that moves. Long frames count as
   * `LONGEST_FRAME`.
   */
  delta = 0;
  /**
   * Real length of the current frame in seconds, for everything that counts time. The first frame
   * after a stay in the background includes that stay.
   */
  realDelta = 0;
  /** Time of the device's own clock, in milliseconds since 1970. It can jump. Tests replace it. */
  wallTime: () => number = () => Date.now();
  /** Milliseconds that never decrease, for measuring durations. */
  steadyTime: () => number = () => performance.now();

  /** Real seconds from the first frame to the current one. */
  private realTime = 0;
  private lastTimestamp = -1;
  /**
   * Value of `steadyTime` at the start of the current frame; negative while frames are run by
   * `runFrame`.
   */
  private frameBegan = -1;
  /** Seconds that have passed since the touch that is being handled. */
  private lateness = 0;

  /** Seconds since the current frame began. The next frame's `realDelta` will include them. */
  get secondsSinceFrame(): number {
    return this.frameBegan < 0 ? 0 : (this.steadyTime() - this.frameBegan) / 1000;
  }

  /**
   * Real time in seconds, which also advances between two frames. Touches are timed with it,
   * because on a weak phone the frames are too long for that, and `time` is too slow.
   */
  get realSeconds(): number {
    return this.realTime + this.secondsSinceFrame - this.lateness;
  }

  /**
   * Runs `touch` with `realSeconds` set back by `secondsAgo`, so that `realSeconds` is the moment
   * at which the touch happened. Browsers deliver touches late while the game is busy.
   */
  runLateTouch(secondsAgo: number, touch: () => void): void {
    this.lateness = secondsAgo;
    try {
      touch();
    } finally {
      this.lateness = 0;
    }
  }

  /** Runs the next frame. `timestamp` is in milliseconds, by any steady clock of the host. */
  runFrameAt(timestamp: number): void {
    const elapsed = this.lastTimestamp < 0 ? 0 : Math.max(timestamp - this.lastTimestamp, 0) / 1000;
    this.lastTimestamp = timestamp;
    // Reads the clock instead of using `elapsed`: after long work between two frames, browsers pass
    // a `timestamp` from before that work.
    const now = this.steadyTime();
    if (this.frameBegan >= 0) this.realTime += (now - this.frameBegan) / 1000;
    this.frameBegan = now;
    this.runFrameSteps(Math.min(elapsed, LONGEST_FRAME), elapsed);
  }

  /** Runs the next frame as if `delta` seconds had passed since the last one. */
  runFrame(delta: number): void {
    this.frameBegan = -1;
    this.realTime += delta;
    this.runFrameSteps(delta, delta);
  }

  private runFrameSteps(delta: number, realDelta: number): void {
    this.time += delta;
    this.frame++;
    this.delta = delta;
    this.realDelta = realDelta;
    this.emit('input');
    this.emit('motion', delta);
    this.emit('update', delta);
    this.emit('settle', delta);
    this.drawSteps++;
    this.emit('draw');
  }
}

/**
 * The most seconds by which the game's time advances between two frames. Without this limit,
 * running animations would jump to their ends after a hitch or a return to the app.
 */
const LONGEST_FRAME = 0.1;

export const clock = new Clock();
