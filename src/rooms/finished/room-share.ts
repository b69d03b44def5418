import { tunables } from '../../config/tunables';
import { clock } from '../../engine';

/**
 * Tunables with the minimum seconds that the player must be away so that a share counts: one for
 * the first attempt, one for the second. Later attempts always count.
 */
const leastSeconds = ['firstShareSeconds', 'secondShareSeconds'] as const;

/**
 * Decides whether the player has really shared a finished room. No host reports that, so it is
 * judged by the time that the player was away from the game. That time is measured with the
 * device's clock, because the game's clock stops meanwhile. Create a new instance for each room,
 * because the attempts are counted.
 */
export class RoomShare {
  private attempts = 0;
  /**
   * When the latest attempt to share began, in milliseconds. Null if `endAttempt` has already
   * judged it.
   */
  private since: number | null = null;

  startAttempt(): void {
    this.attempts++;
    this.since = clock.wallTime();
  }

  /**
   * Called when the player is back in the game. Returns whether the share counts, or null if no
   * attempt has begun since the last call.
   */
  endAttempt(): boolean | null {
    const { since } = this;
    if (since === null) return null;
    this.since = null;
    const rule = leastSeconds[this.attempts - 1];
    return !rule || clock.wallTime() - since >= tunables[rule] * 1000;
  }
}
