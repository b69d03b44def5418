import { TickManager } from '../../core/tick-manager';

/** Seconds in which the others have played on. */
const LONG_SLEEP = 600;

/** What the lists are about: a day, or a week of a season and whether it is over. */
type Period = number | string;

/** For lists that stay open: they grow old when their period ends, and while the app sleeps. */
export class ListAge {
  private period: Period = 0;
  private lastCheck = 0;

  /** They are loaded now. */
  markLoaded(period: Period): void {
    this.period = period;
    this.lastCheck = TickManager.timestamp;
  }

  /** To be asked each second. Returns whether they have to be loaded anew. */
  shouldReload(period: Period): boolean {
    const isOld = period !== this.period || TickManager.timestamp - this.lastCheck > LONG_SLEEP;
    this.markLoaded(period);
    return isOld;
  }
}
