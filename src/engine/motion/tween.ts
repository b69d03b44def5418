import { type EaseName, easeNamed } from '../base/ease';
import type { Point } from '../base/geometry';
import type { Node } from '../scene/node';
import { framePace } from '../time/frame-pace';
import { lifetime } from '../time/lifetime';
import { Change, Curve, type Goals } from './motions';
import { Call, Loop, type Motion, Parallel, RUNNING, type Step, Timed } from './steps';
import { tweens } from './tweens';

/** In these what comes in is built, painted and uploaded. */
const HEAVY_FRAMES = 3;
/** Seconds that a frame takes on a weak phone that has little to do. */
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
  private isIdle = false;
  /** How many of the next frames count as light ones. */
  private heavyFrames = 0;
  private begun = false;
  private state: 'new' | 'part' | 'running' | 'stopped' | 'finished' = 'new';
  private settle: ((finished: boolean) => void) | null = null;

  constructor(readonly target: T) {}

  // ---- steps ----

  to(seconds: number, goals: Goals<T>, options?: TweenOptions<T>): this {
    return this.addTimed(seconds, new Change(this.target, goals, false), options);
  }

  /** As `to`, with goals that count from where the target is then. */
  by(seconds: number, goals: Goals<T>, options?: TweenOptions<T>): this {
    return this.addTimed(seconds, new Change(this.target, goals, true), options);
  }

  set(values: Goals<T>): this {
    return this.to(0, values);
  }

  /** Flies along a curve that `control` pulls to its side, in the space of the target's parent. */
  bezierTo(
    this: Tween<T & Point>,
    seconds: number,
    control: Point,
    end: Point,
    options?: TweenOptions<T>,
  ): Tween<T & Point> {
    return this.addTimed(seconds, new Curve(this.target, control, end), options);
  }

  /** For all that can't be said as numbers of the target: `show` gets the share of the way. */
  animate(seconds: number, show: (share: number) => void, options?: TweenOptions<T>): this {
    return this.addTimed(seconds, { show }, options);
  }

  delay(seconds: number): this {
    return this.addTimed(seconds, {});
  }

  call(call: () => void): this {
    return this.addStep(new Call(call));
  }

  /** Plays tweens that weren't started, of any targets, one after the other. */
  sequence(...parts: Tween[]): this {
    for (const part of parts) this.addStep(this.addPart(part));
    return this;
  }

  /** Plays tweens that weren't started, of any targets, at once, and waits for the longest. */
  parallel(...parts: Tween[]): this {
    return this.addStep(new Parallel(parts.map((part) => this.addPart(part))));
  }

  /** Plays all steps so far that many times in all. */
  repeat(times: number): this {
    const body = new Tween(this.target);
    body.steps.push(...this.steps.splice(0));
    body.parts.push(...this.parts.splice(0));
    this.isIdle ||= times === Number.POSITIVE_INFINITY;
    return this.addStep(new Loop(this.addPart(body), times));
  }

  repeatForever(): this {
    return this.repeat(Number.POSITIVE_INFINITY);
  }

  /**
   * It only keeps a resting screen alive, as endless ones do: it is content with every second frame,
   * and waits while its node is in a tree that isn't shown.
   */
  markIdle(): this {
    this.isIdle = true;
    return this;
  }

  /**
   * Skips nothing while its first frames are long, and so ends later: for what comes in. From then on it
   * keeps to the time, or windows would be slow on a phone all of whose frames are long.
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

  /** Leaves the target where it is; none of the later calls is made. */
  stop(): void {
    this.end('stopped');
  }

  get isRunning(): boolean {
    return this.state === 'running';
  }

  /** Settles in any case: true when it played to its end, false when it was stopped before. */
  get done(): Promise<boolean> {
    if (this.state === 'new' || this.state === 'part') {
      throw new Error('Only a tween that was started can be waited for.');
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

  // ---- for the clock and for tweens that this one is a part of ----

  advanceFrame(delta: number): boolean {
    if ((this.paused || this.isIdleUnseen) && !this.isOver) return true;
    if (!this.isIdle) framePace.requestFullRate();
    let step = delta;
    if (this.heavyFrames > 0 && delta > 0) {
      this.heavyFrames--;
      step = Math.min(delta, LIGHT_FRAME);
    }
    if (this.advance(step) === RUNNING) return this.isRunning;
    this.end(this.index === this.steps.length ? 'finished' : 'stopped');
    return false;
  }

  stopFor(target: object): void {
    if (this.target === target) this.stop();
    else for (const part of this.parts) part.stopFor(target);
  }

  begin(): void {
    this.index = 0;
    this.begun = false;
  }

  advance(delta: number): number {
    let left = delta;
    while (this.index < this.steps.length && !this.isOver) {
      const step = this.steps[this.index] as Step;
      if (!this.begun) step.begin();
      this.begun = true;
      left = step.advance(left);
      if (left === RUNNING) return RUNNING;
      this.index++;
      this.begun = false;
    }
    return left;
  }

  /** Windows that are closed but kept would else go on with their loops for the rest of the day. */
  private get isIdleUnseen(): boolean {
    const { parent, activeInHierarchy } = this.target as Partial<Node>;
    return this.isIdle && Boolean(parent) && activeInHierarchy === false;
  }

  private get isOver(): boolean {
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

  private addPart(part: Tween): Tween {
    if (part.state !== 'new') throw new Error('A tween that was started, or is a part, stays so.');
    part.state = 'part';
    this.isIdle ||= part.isIdle;
    this.parts.push(part);
    return part;
  }
}

export const tween = <T extends object>(target: T): Tween<T> => new Tween(target);
