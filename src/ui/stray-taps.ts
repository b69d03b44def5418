import { clock } from '../engine';

/** Seconds until a player who was tapping a producer has seen the window. */
const SURPRISE = 0.6;
/**
 * Who goes on tapping faster than this has still not seen it. A button drops a click that follows
 * within 0.2 s, so the fastest finger is heard with gaps of up to twice that.
 */
const DRUMMING = 0.45;

/**
 * For buttons that spend, choose or lead on: tells the taps that were meant for what was seen before
 * the window came up.
 */
export class StrayTaps {
  private until = 0;

  onOpen(isUninvited = true): void {
    this.until = isUninvited ? clock.time + SURPRISE : 0;
  }

  /** Ask once for each tap. */
  isStray(): boolean {
    if (clock.time >= this.until) return false;
    this.until = Math.max(this.until, clock.time + DRUMMING);
    return true;
  }
}
