import { clock } from '../engine';
import { readOutdatedText } from './envelope';

/**
 * Stamps the requests of a session. The server takes one for a replay that is older than those it has
 * forgotten: so the stamps never go back, and go on from the time that a refusal names.
 */
export class RequestClock {
  private last = 0;
  /** Seconds by which the device's clock lies behind the stamps. */
  private setBack = 0;

  /** The device's clock, as the game's own may not be set yet. */
  next(): number {
    const now = Math.floor(clock.wallTime() / 1000);
    this.setBack = Math.max(this.setBack, this.last - now);
    this.last = now + this.setBack;
    return this.last;
  }

  /** Returns whether a request was refused for its stamp alone; the next one will do. */
  catchUp(refusal: string): boolean {
    const notBefore = readOutdatedText(refusal);
    if (notBefore === null) return false;
    this.last = Math.max(this.last, notBefore);
    return true;
  }
}
