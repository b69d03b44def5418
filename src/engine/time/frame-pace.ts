import { picture } from '../scene/picture';
import { clock } from './clock';

/**
 * Decides how many of the screen's frames the game uses. If only idle loops such as breathing or a
 * glow run, every second frame is enough: nobody sees the difference, and players leave the board
 * open for a long time. While nothing moves faster than a breath, it is every fourth.
 */
class FramePace {
  private busyUntil = 0;
  private stirringUntil = 0;

  get isResting(): boolean {
    return clock.time > this.busyUntil;
  }

  /** Number of screen frames for each frame of the game. */
  get screenFramesPerFrame(): number {
    if (!this.isResting) return 1;
    return picture.changed || clock.time <= this.stirringUntil ? 2 : 4;
  }

  /**
   * Asks for at least every second frame for a tenth of a second. Idle loops call this while they
   * move something.
   */
  requestHalfRateBriefly(): void {
    this.stirringUntil = clock.time + 0.1;
  }

  /**
   * Asks for every frame for the next `seconds`. Touches, tweens that have an end, and fast
   * skeletons call this.
   */
  requestFullRate(seconds = 0.1): void {
    this.busyUntil = Math.max(this.busyUntil, clock.time + seconds);
  }
}

export const framePace = new FramePace();
