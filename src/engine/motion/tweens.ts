import { faults } from '../base/errors';
import { clock } from '../time/clock';
// Timers listen to the clock first, so that they run before the tweens of their frame.
import '../time/timers';

interface Moving {
  /** Returns whether it goes on. */
  advanceFrame(delta: number): boolean;
  stop(): void;
  stopFor(target: object): void;
}

/** All tweens that run, moved by the frame clock in the order of their start. */
class Tweens {
  private readonly moving: Moving[] = [];
  /** From here on they started in this frame. */
  private fresh = 0;

  constructor() {
    clock.on('motion', (delta) => this.advance(0, delta));
    // Those started in this frame take up their places before it is drawn.
    clock.on('settle', () => this.advance(this.fresh, 0));
  }

  get count(): number {
    return this.moving.length;
  }

  add(tween: Moving): void {
    this.moving.push(tween);
  }

  /** Ends what moves the target, also where it is a part of a tween of something else. */
  stopAllOf(target: object): void {
    for (const tween of this.moving) tween.stopFor(target);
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
        if (tween.advanceFrame(delta)) moving[kept++] = tween;
      } catch (error) {
        // What it moves refuses the value, and would again in every frame.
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
