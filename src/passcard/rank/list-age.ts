import { TickManager } from '../../core/tick-manager';

/**
 * After this many seconds without a check, for example because the phone slept, the lists are
 * outdated: other players have played on.
 */
const LONG_SLEEP = 600;

/**
 * The period that the lists cover. It can be the number of a day, or a text that names a season and
 * whether its week is being settled.
 */
type Period = number | string;

/**
 * Decides when lists on an open page must be loaded again: when their period ends, and after the
 * phone has slept for long.
 */
export class ListAge {
  private period: Period = 0;
  private lastCheck = 0;

  markLoaded(period: Period): void {
    this.period = period;
    this.lastCheck = TickManager.timestamp;
  }

  /**
   * Call this each second. Returns whether the lists must be loaded again. It returns true only
   * once for each reason, so the caller must load them right away.
   */
  consumeReloadDue(period: Period): boolean {
    const isOld = period !== this.period || TickManager.timestamp - this.lastCheck > LONG_SLEEP;
    this.markLoaded(period);
    return isOld;
  }
}
