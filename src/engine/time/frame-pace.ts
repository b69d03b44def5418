import { picture } from '../scene/picture';
import { clock } from './clock';

/**
 * Decides how many of the screen's frames the game uses. If nothing moves except idle loops, such
 * as a glow, every second frame is enough: nobody sees the difference, and players leave the board
 * open for a long time. If all motion is as slow as breathing, every fourth frame is enough.
 */
class FramePace {
  private busyUntil = 0;
  private stirringUntil = 0;

  get isResting(): boolean {
    return clock.time > this.busyUntil;
  }

  get screenFramesPerFrame(): number {
    if (!this.isResting) return 1;
    return picture.changed || clock.time <= this.stirringUntil ? 2 : 4;
  }

  /**
   * Requests at least half the full frame rate for the next tenth of a second. Idle loops call this
   * while they move something.
   */
  ensureHalfRateBriefly(): void {
    this.stirringUntil = clock.time + 0.1;
  }

  /**
   * Requests the full frame rate for the next `seconds`. Called by touches, tweens that have an
   * end, and fast skeletons.
   */
  ensureFullRate(seconds = 0.1): void {
    this.busyUntil = Math.max(this.busyUntil, clock.time + seconds);
  }
}

export const framePace = new FramePace();
