import { tunables } from '../../config/tunables';
import { clock } from '../../engine';

/** Seconds that the first and the second attempt must last; later ones are believed at once. */
const leastSeconds = ['firstShareSeconds', 'secondShareSeconds'] as const;

/**
 * No host tells whether something was really shared, so the time away from the game has to: by the
 * device's clock, as the game's stands still meanwhile. Counts the attempts for one room.
 */
export class RoomShare {
  private attempts = 0;
  /** When the last one began, in ms; null once it was judged. */
  private since: number | null = null;

  startAttempt(): void {
    this.attempts++;
    this.since = clock.wallTime();
  }

  /** The player is back: returns whether the share counts, or null when there is nothing to judge. */
  evaluateShare(): boolean | null {
    const { since } = this;
    if (since === null) return null;
    this.since = null;
    const rule = leastSeconds[this.attempts - 1];
    return !rule || clock.wallTime() - since >= tunables[rule] * 1000;
  }
}
