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

/** Retries requests with backoff, whatever the network does. */
export class RetrySender {
  isClosed = false;
  /** Attempts in vain since there was a reason to believe that the next one works. */
  private failures = 0;
  private wake = (): void => {};

  /**
   * Retries the same request until the server has replied: only then is it known what took
   * effect, and the server acts once on each. `onNoReply` hears of every attempt that failed.
   */
  async send(request: NetworkRequest, onNoReply: () => void): Promise<void> {
    if (request.isNotValid) return;
    this.failures = 0;
    while (!this.isClosed) {
      await request.sendAsync().catch(() => {});
      // A reply that says "done" but is forged, or belongs to another request, is none.
      const code = request.refusalCode;
      if (request.isSuccess || request.isTooLarge || (code && !unread.has(code))) return;
      onNoReply();
      await this.backOff(++this.failures);
    }
  }

  /** Ends early by `hurry`. */
  async backOff(attempts: number): Promise<void> {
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
  retryNow(): void {
    this.failures = 0;
    this.wake();
  }

  /** Nothing is sent any more, and what comes back counts for nothing. */
  close(): void {
    this.isClosed = true;
    this.retryNow();
  }
}
