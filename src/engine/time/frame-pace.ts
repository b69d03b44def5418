import { picture } from '../scene/picture';
import { clock } from './clock';

/**
 * A screen on which nothing happens but idle loops, a breath or a glow, gets every second frame only:
 * nobody sees the difference there, and players leave the board open for long. While nothing moves
 * faster than a breath it gets every fourth.
 */
class FramePace {
  private busyUntil = 0;
  private stirringUntil = 0;

  get isResting(): boolean {
    return clock.time > this.busyUntil;
  }

  /** How many frames of the screen one of the game takes. */
  get screenFramesPerFrame(): number {
    if (!this.isResting) return 1;
    return picture.changed || clock.time <= this.stirringUntil ? 2 : 4;
  }

  /** Asks for every second frame for a moment. Idle loops do so while they move something. */
  requestHalfRate(): void {
    this.stirringUntil = clock.time + 0.1;
  }

  /** Asks for every frame for so many seconds. Touches, tweens that end and quick skeletons do so. */
  requestFullRate(seconds = 0.1): void {
    this.busyUntil = Math.max(this.busyUntil, clock.time + seconds);
  }
}

export const framePace = new FramePace();
