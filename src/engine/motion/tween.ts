import { type EaseName, easeNamed } from '../base/ease';
import type { Point } from '../base/geometry';
import type { Node } from '../scene/node';
import { framePace } from '../time/frame-pace';
import { lifetime } from '../time/lifetime';
import { Change, Curve, type Goals } from './motions';
import {
  Call,
  Loop,
  type Motion,
  Parallel,
  RUNNING,
  type Step,
  Timed,
  type UnusedSeconds,
} from './steps';
import { tweens } from './tweens';

/**
 * Number of slow frames after something new appears. During these frames it is built, painted and
 * uploaded.
 */
const HEAVY_FRAMES = 3;
/** Seconds that a frame takes on a weak phone when there is little to do. */
const LIGHT_FRAME = 1 / 30;

export interface TweenOptions<T> {
  easing?: EaseName;
  /** Called in each frame of this step, after the target has moved. */
  onUpdate?(target: T, share: number): void;
}

/**
 * Moves a node, a component or any object by steps that play one after the other:
 *
 *     tween(node).to(0.3, { x: 10 }, { easing: 'backOut' }).call(land).start();
 *
 * It plays once; make a new one to play again. It ends silently when its target is destroyed.
 */
export class Tween<T extends object = object> implements Step {
  paused = false;

  private readonly steps: Step[] = [];
  private readonly parts: Tween[] = [];
  private index = 0;
  private isDecorative = false;
  /**
   * Number of coming frames in which the tween advances by at most `LIGHT_FRAME`, even if the frame
   * takes longer.
   */
  private heavyFrames = 0;
  private begun = false;
  private state: 'new' | 'part' | 'running' | 'stopped' | 'finished' = 'new';
  private settle: ((finished: boolean) => void) | null = null;

  constructor(readonly target: T) {}

  // ---- steps ----

  to(seconds: number, goals: Goals<T>, options?: TweenOptions<T>): this {
    return this.addTimed(seconds, new Change(this.target, goals, false), options);
  }

  /** Like `to`, but the goals are added to the values that the target has when the step begins. */
  by(seconds: number, goals: Goals<T>, options?: TweenOptions<T>): this {
    return this.addTimed(seconds, new Change(this.target, goals, true), options);
  }

  set(values: Goals<T>): this {
    return this.to(0, values);
  }

  /**
   * Moves the target along a curve that bends towards `control`. Both points are in the space of
   * the target's parent.
   */
  bezierTo(
    this: Tween<T & Point>,
    seconds: number,
    control: Point,
    end: Point,
    options?: TweenOptions<T>,
  ): Tween<T & Point> {
    return this.addTimed(seconds, new Curve(this.target, control, end), options);
  }

  /**
   * For changes that can't be described as properties of the target: calls `show` in every frame
   * with the covered part of the way, from 0 to 1.
   */
  animate(seconds: number, show: (share: number) => void, options?: TweenOptions<T>): this {
    return this.addTimed(seconds, { show }, options);
  }

  delay(seconds: number): this {
    return this.addTimed(seconds, {});
  }

  call(call: () => void): this {
    return this.addStep(new Call(call));
  }

  /**
   * Plays other tweens one after the other. They may have any targets, but must not be started yet.
   */
  sequence(...parts: Tween[]): this {
    for (const part of parts) this.addStep(this.adoptPart(part));
    return this;
  }

  /**
   * Plays other tweens at the same time, and waits for the longest. They may have any targets, but
   * must not be started yet.
   */
  parallel(...parts: Tween[]): this {
    return this.addStep(new Parallel(parts.map((part) => this.adoptPart(part))));
  }

  /** Plays all steps added so far, `totalRounds` times in total. */
  repeat(totalRounds: number): this {
    const body = new Tween(this.target);
    body.steps.push(...this.steps.splice(0));
    body.parts.push(...this.parts.splice(0));
    this.isDecorative ||= totalRounds === Number.POSITIVE_INFINITY;
    return this.addStep(new Loop(this.adoptPart(body), totalRounds));
  }

  repeatForever(): this {
    return this.repeat(Number.POSITIVE_INFINITY);
  }

  /**
   * Marks a tween that only makes a resting screen look alive, such as a glow. Tweens with an
   * endless loop are marked automatically. A decorative tween needs only every second frame, and
   * pauses while its node is in an inactive tree.
   */
  markDecorative(): this {
    this.isDecorative = true;
    return this;
  }

  /**
   * Lets the tween end later if its first frames are long, instead of skipping a part of the
   * motion. This is for windows and other things that appear. After `HEAVY_FRAMES` frames, the
   * tween keeps to the time again; otherwise windows would be slow on a phone where all frames are
   * long.
   */
  tolerateSlowStart(): this {
    this.heavyFrames = HEAVY_FRAMES;
    return this;
  }

  // ---- playing ----

  start(): this {
    if (this.state !== 'new') return this;
    this.state = 'running';
    tweens.add(this);
    return this;
  }

  /**
   * Stops the tween: the target keeps its current values, and the calls that haven't been made yet
   * are dropped.
   */
  stop(): void {
    this.end('stopped');
  }

  get isRunning(): boolean {
    return this.state === 'running';
  }

  /** Always resolves: to true if the tween played to its end, or to false if it ended before. */
  get done(): Promise<boolean> {
    if (this.state === 'new' || this.state === 'part') {
      throw new Error(
        'Call start() before you wait for a tween. For a part of another tween, wait for that one.',
      );
    }
    return new Promise((resolve) => {
      if (!this.isRunning) return resolve(this.state === 'finished');
      const earlier = this.settle;
      this.settle = lifetime.bind((finished) => {
        earlier?.(finished);
        resolve(finished);
      });
    });
  }

  // ---- for the clock and for tweens that contain this one ----

  advanceFrame(delta: number): void {
    if ((this.paused || this.isUnseenDecoration) && !this.isStoppedOrTargetGone) return;
    if (!this.isDecorative) framePace.ensureFullRate();
    let step = delta;
    if (this.heavyFrames > 0 && delta > 0) {
      this.heavyFrames--;
      step = Math.min(delta, LIGHT_FRAME);
    }
    if (this.advance(step) === RUNNING) return;
    this.end(this.index === this.steps.length ? 'finished' : 'stopped');
  }

  stopMoving(target: object): void {
    if (this.target === target) this.stop();
    else for (const part of this.parts) part.stopMoving(target);
  }

  resetProgress(): void {
    this.index = 0;
    this.begun = false;
  }

  advance(delta: number): UnusedSeconds {
    let left = delta;
    while (this.index < this.steps.length && !this.isStoppedOrTargetGone) {
      const step = this.steps[this.index] as Step;
      if (!this.begun) step.resetProgress();
      this.begun = true;
      left = step.advance(left);
      if (left === RUNNING) return RUNNING;
      this.index++;
      this.begun = false;
    }
    return left;
  }

  /**
   * Whether this is a decorative tween whose node is in an inactive tree. Such a tween pauses:
   * closed windows are kept in memory, and their loops would otherwise run for the rest of the day.
   */
  private get isUnseenDecoration(): boolean {
    const { parent, activeInHierarchy } = this.target as Partial<Node>;
    return this.isDecorative && Boolean(parent) && activeInHierarchy === false;
  }

  private get isStoppedOrTargetGone(): boolean {
    return this.state === 'stopped' || (this.target as { isValid?: boolean }).isValid === false;
  }

  private end(state: 'stopped' | 'finished'): void {
    if (this.state === 'stopped' || this.state === 'finished') return;
    this.state = state;
    for (const part of this.parts) part.stop();
    this.settle?.(state === 'finished');
  }

  private addTimed(seconds: number, motion: Motion, options: TweenOptions<T> = {}): this {
    const ease = easeNamed(options.easing ?? 'linear');
    return this.addStep(new Timed(this.target, seconds, ease, motion, options.onUpdate));
  }

  private addStep(step: Step): this {
    this.steps.push(step);
    return this;
  }

  private adoptPart(part: Tween): Tween {
    if (part.state !== 'new')
      throw new Error(
        "A tween that was started, or is already a part of another one, can't be added to a tween.",
      );
    part.state = 'part';
    this.isDecorative ||= part.isDecorative;
    this.parts.push(part);
    return part;
  }
}

export const tween = <T extends object>(target: T): Tween<T> => new Tween(target);
