import type { Ease } from '../base/ease';
import { callSafely } from '../base/errors';
import { framePace } from '../time/frame-pace';
import { TOLERANCE } from '../time/tolerance';

/** One piece of a tween. */
export interface Step {
  /** Its turn has come, perhaps not for the first time. */
  begin(): void;
  /** Takes the time it needs and gives back the rest, or `RUNNING` when it needs more. */
  advance(delta: number): number;
}

export const RUNNING = -1;

/** What a timed step does to its target. */
export interface Motion {
  begin?(): void;
  /** `share` of the way, eased; the last call gives exactly 1. */
  show?(share: number): void;
}

export class Timed<T> implements Step {
  private elapsed = 0;

  constructor(
    private readonly target: T,
    private readonly duration: number,
    private readonly ease: Ease,
    private readonly motion: Motion,
    private readonly onUpdate?: (target: T, share: number) => void,
  ) {}

  begin(): void {
    this.elapsed = 0;
    this.motion.begin?.();
  }

  advance(delta: number): number {
    this.elapsed += delta;
    const left = this.elapsed - this.duration;
    const ended = left > -TOLERANCE;
    const share = ended ? 1 : this.ease(this.elapsed / this.duration);
    if (this.motion.show) framePace.requestHalfRate();
    this.motion.show?.(share);
    if (this.onUpdate) callSafely("A tween's onUpdate", this.onUpdate, this.target, share);
    return ended ? Math.max(left, 0) : RUNNING;
  }
}

export class Call implements Step {
  constructor(private readonly call: () => void) {}

  begin(): void {}

  advance(delta: number): number {
    callSafely("A tween's call", this.call);
    return delta;
  }
}

export class Parallel implements Step {
  private readonly running: boolean[];

  constructor(private readonly parts: readonly Step[]) {
    this.running = parts.map(() => false);
  }

  begin(): void {
    this.running.fill(true);
    for (const part of this.parts) part.begin();
  }

  /** What is left is what the last part leaves. */
  advance(delta: number): number {
    let left = delta;
    for (let i = 0; i < this.parts.length; i++) {
      if (!this.running[i]) continue;
      const rest = (this.parts[i] as Step).advance(delta);
      if (rest !== RUNNING) this.running[i] = false;
      left = Math.min(left, rest);
    }
    return left;
  }
}

export class Loop implements Step {
  private done = 0;

  constructor(
    private readonly body: Step,
    private readonly times: number,
  ) {}

  begin(): void {
    this.done = 0;
    this.body.begin();
  }

  advance(delta: number): number {
    let left = delta;
    while (this.done < this.times) {
      const before = left;
      left = this.body.advance(left);
      if (left === RUNNING) return RUNNING;
      this.done++;
      this.body.begin();
      // An endless loop that takes no time goes on in the next frame.
      if (left === before && this.times === Number.POSITIVE_INFINITY) return RUNNING;
    }
    return left;
  }
}
