import { tunables } from '../../config/tunables';
import { TickManager } from '../../core/tick-manager';

/** Seconds that the first and the second attempt must last; later ones are believed at once. */
const leastSeconds = ['firstShareSeconds', 'secondShareSeconds'] as const;

/**
 * No host tells whether something was really shared, so the time away from the game has to. Counts
 * the attempts for one room.
 */
export class RoomShare {
  private attempts = 0;
  /** When the last one began; null once it was judged. */
  private since: number | null = null;

  start(): void {
    this.attempts++;
    this.since = TickManager.timestamp;
  }

  /** The player is back: returns whether the share counts, or null when there is nothing to judge. */
  judge(): boolean | null {
    const { since } = this;
    if (since === null) return null;
    this.since = null;
    const rule = leastSeconds[this.attempts - 1];
    return !rule || TickManager.timestamp - since >= tunables[rule];
  }
}
