import { timers } from '../engine';
import { pbMsg } from '../protocol/messages';
import type { NetworkRequest } from '../protocol/network-request';

/** Seconds between two attempts at most; they double from 1 on. */
const LONGEST_PAUSE = 60;

/**
 * With these the server did not even look at the request. When it comes again after its reply got
 * lost, they don't tell whether it took effect the first time.
 */
const unread: ReadonlySet<number> = new Set([
  pbMsg.EnCode.CODE_NET_BUSY,
  pbMsg.EnCode.CODE_SERVER_CLOSED,
]);

/** Brings requests to the server whatever the network does. */
export class Delivery {
  isClosed = false;
  private wake = (): void => {};

  /**
   * Sends the same request again until the server has answered: only then is it known what took
   * effect, and the server acts once on each. `onSilence` hears of every attempt that failed.
   */
  async send(request: NetworkRequest, onSilence: (attempts: number) => void): Promise<void> {
    if (request.isNotValid) return;
    for (let attempts = 1; !this.isClosed; attempts++) {
      await request.sendAsync().catch(() => {});
      // A reply that says "done" but is forged, or answers another request, is none.
      const code = request.refusalCode;
      if (request.isSuccess || (code && !unread.has(code))) return;
      onSilence(attempts);
      await this.rest(attempts);
    }
  }

  /** Ends early by `hurry`. */
  async rest(attempts: number): Promise<void> {
    if (this.isClosed) return;
    await new Promise<void>((resolve) => {
      const pause = Math.min(2 ** (attempts - 1), LONGEST_PAUSE);
      const timer = timers.delay(pause, resolve);
      this.wake = () => {
        timers.cancel(timer);
        resolve();
      };
    });
  }

  /** There is a reason to believe that it works now, or somebody waits. */
  hurry(): void {
    this.wake();
  }

  /** Nothing is sent any more, and what comes back counts for nothing. */
  close(): void {
    this.isClosed = true;
    this.hurry();
  }
}
