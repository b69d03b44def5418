import type { Ease } from '../base/ease';
import { callSafely } from '../base/errors';
import { framePace } from '../time/frame-pace';
import { TOLERANCE } from '../time/tolerance';

/** The part of a frame's seconds that a step didn't need, or `RUNNING` if it needs more time. */
export type UnusedSeconds = number;

export interface Step {
  /** Called when it is this step's turn; in a loop, that happens in each round. */
  resetProgress(): void;
  /** Uses as much of `delta` as the step needs. */
  advance(delta: number): UnusedSeconds;
}

export const RUNNING = -1;

/** The change that a timed step makes to its target. */
export interface Motion {
  rememberStart?(): void;
  /**
   * `share` is the covered part of the way, after the easing. The last call always passes exactly
   * 1.
   */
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

  resetProgress(): void {
    this.elapsed = 0;
    this.motion.rememberStart?.();
  }

  advance(delta: number): UnusedSeconds {
    this.elapsed += delta;
    const left = this.elapsed - this.duration;
    const ended = left > -TOLERANCE;
    const share = ended ? 1 : this.ease(this.elapsed / this.duration);
    if (this.motion.show) framePace.ensureHalfRateBriefly();
    this.motion.show?.(share);
    if (this.onUpdate) callSafely("A tween's onUpdate", this.onUpdate, this.target, share);
    return ended ? Math.max(left, 0) : RUNNING;
  }
}

export class Call implements Step {
  constructor(private readonly call: () => void) {}

  resetProgress(): void {}

  advance(delta: number): UnusedSeconds {
    callSafely("A tween's call", this.call);
    return delta;
  }
}

export class Parallel implements Step {
  private readonly running: boolean[];

  constructor(private readonly parts: readonly Step[]) {
    this.running = parts.map(() => false);
  }

  resetProgress(): void {
    this.running.fill(true);
    for (const part of this.parts) part.resetProgress();
  }

  /** Advances all parts. Returns the seconds that are left over when the longest part has ended. */
  advance(delta: number): UnusedSeconds {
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

  resetProgress(): void {
    this.done = 0;
    this.body.resetProgress();
  }

  advance(delta: number): UnusedSeconds {
    let left = delta;
    while (this.done < this.times) {
      const before = left;
      left = this.body.advance(left);
      if (left === RUNNING) return RUNNING;
      this.done++;
      this.body.resetProgress();
      // An endless loop whose round takes no time would block the frame, so it continues in the
      // next one.
      if (left === before && this.times === Number.POSITIVE_INFINITY) return RUNNING;
    }
    return left;
  }
}
