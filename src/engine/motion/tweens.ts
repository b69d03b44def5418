import { faults } from '../base/errors';
import { clock } from '../time/clock';
// Imported before the tweens listen to the clock, so that timers run before the tweens of the same
// frame.
import '../time/timers';

interface Moving {
  readonly isRunning: boolean;
  advanceFrame(delta: number): void;
  stop(): void;
  stopMoving(target: object): void;
}

/** All running tweens, in the order in which they were started. The frame clock moves them. */
class Tweens {
  private readonly moving: Moving[] = [];
  /** Index of the first tween that was started in this frame. */
  private fresh = 0;

  constructor() {
    clock.on('motion', (delta) => this.advance(0, delta));
    // Tweens that were started in this frame apply their first values before the frame is drawn.
    clock.on('settle', () => this.advance(this.fresh, 0));
  }

  get count(): number {
    return this.moving.length;
  }

  add(tween: Moving): void {
    this.moving.push(tween);
  }

  /** Stops all tweens of the target, even those inside a tween of another target. */
  stopAllOf(target: object): void {
    for (const tween of this.moving) tween.stopMoving(target);
  }

  stopAll(): void {
    for (const tween of this.moving) tween.stop();
  }

  private advance(first: number, delta: number): void {
    const { moving } = this;
    const last = moving.length;
    let kept = first;
    for (let i = first; i < last; i++) {
      const tween = moving[i] as Moving;
      try {
        tween.advanceFrame(delta);
        if (tween.isRunning) moving[kept++] = tween;
      } catch (error) {
        // The tween is stopped, because the same error would occur again in every frame.
        faults.report(error, 'A tween');
        tween.stop();
      }
    }
    this.fresh = kept;
    for (let i = last; i < moving.length; i++) moving[kept++] = moving[i] as Moving;
    moving.length = kept;
  }
}

export const tweens = new Tweens();
