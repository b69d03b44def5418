import { Emitter } from '../base/emitter';

/** The steps of a frame, in their order. */
interface ClockEvents {
  /** Nodes learn where the fingers went, so that what follows them is there in the same frame. */
  input: [];
  /** Timers and tweens. */
  motion: [delta: number];
  /** Components: `start`, then `update`. */
  update: [delta: number];
  /** Components: `lateUpdate`; sizes and positions settle. */
  settle: [delta: number];
  draw: [];
}

/**
 * The only source of time. The host calls `tick` for each frame of the screen, a test calls `step`;
 * whatever moves, waits or counts hangs on the frame's steps and so can be run at any speed.
 */
export class Clock extends Emitter<ClockEvents> {
  /** Seconds that the game has run. Stands still while the app is in the background. */
  time = 0;
  frame = 0;
  /** How many frames were drawn: what changes between two of them is first seen in the next one. */
  drawSteps = 0;
  /** Length of the running frame in seconds, for what moves: a long one is cut short. */
  delta = 0;
  /** The same uncut, for what tells the time. The first frame after the background has all of it. */
  realDelta = 0;
  /** The device's own clock in milliseconds since 1970. It can jump; replaced in tests. */
  wallTime: () => number = () => Date.now();
  /** Milliseconds that only ever grow, for measuring. */
  steadyTime: () => number = () => performance.now();

  /** At the running frame. */
  private realTime = 0;
  private lastTick = -1;
  /** By `steadyTime`; negative while the clock is stepped by hand. */
  private frameBegan = -1;
  /** Seconds since what is being handled has happened. */
  private lateness = 0;

  /** Seconds of the next frame's `realDelta` that have passed already. */
  get secondsSinceFrame(): number {
    return this.frameBegan < 0 ? 0 : (this.steadyTime() - this.frameBegan) / 1000;
  }

  /**
   * Real seconds, which go on between two frames. They time a finger: on a weak phone frames are too long for
   * that, and `time` is too slow.
   */
  get now(): number {
    return this.realTime + this.secondsSinceFrame - this.lateness;
  }

  /** For touches: browsers keep them back while the game is at work. Meanwhile `now` is when they happened. */
  runAsOf(secondsAgo: number, action: () => void): void {
    this.lateness = secondsAgo;
    try {
      action();
    } finally {
      this.lateness = 0;
    }
  }

  /** `milliseconds` is any steady clock of the host. */
  tick(timestamp: number): void {
    const elapsed = this.lastTick < 0 ? 0 : Math.max(timestamp - this.lastTick, 0) / 1000;
    this.lastTick = timestamp;
    // Not `elapsed`: after long work between two frames, browsers tell the time from before it.
    const now = this.steadyTime();
    if (this.frameBegan >= 0) this.realTime += (now - this.frameBegan) / 1000;
    this.frameBegan = now;
    this.runFrame(Math.min(elapsed, LONGEST_FRAME), elapsed);
  }

  step(delta: number): void {
    this.frameBegan = -1;
    this.realTime += delta;
    this.runFrame(delta, delta);
  }

  private runFrame(delta: number, realDelta: number): void {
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

/** A hitch or a return to the app must not make running animations jump to their ends. */
const LONGEST_FRAME = 0.1;

export const clock = new Clock();
