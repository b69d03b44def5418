import { clock } from './clock';

/**
 * A screen on which nothing happens but idle loops, a breath or a glow, gets every second frame only:
 * nobody sees the difference there, and players leave the board open for long.
 */
class FramePace {
  private busyUntil = 0;

  get isResting(): boolean {
    return clock.time > this.busyUntil;
  }

  /** Asks for every frame for so many seconds. Touches, tweens that end and quick skeletons do so. */
  keepFull(seconds = 0.1): void {
    this.busyUntil = Math.max(this.busyUntil, clock.time + seconds);
  }
}

export const framePace = new FramePace();
