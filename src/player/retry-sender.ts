import { timers } from '../engine';
import { pbMsg } from '../protocol/messages';
import type { NetworkRequest } from '../protocol/network-request';

/**
 * Longest pause between two attempts, in seconds. The pauses begin with one second and double each
 * time.
 */
const LONGEST_PAUSE = 60;

/**
 * With these codes, the server refuses a request without reading it. They don't tell whether an
 * earlier attempt of the same request took effect, so it is repeated.
 */
const refusedUnread: ReadonlySet<number> = new Set([
  pbMsg.EnCode.CODE_NET_BUSY,
  pbMsg.EnCode.CODE_SERVER_CLOSED,
]);

/** Repeats requests until the server replies, with longer and longer pauses. */
export class RetrySender {
  isClosed = false;
  /**
   * Failed attempts since `send` or `retryNow` was last called. The more there are, the longer is
   * the next pause.
   */
  private failures = 0;
  private wake = (): void => {};

  /**
   * Repeats the same request until the server has replied, because only a reply shows whether it
   * took effect. The server carries out each request only once. `onNoReply` is called after each
   * failed attempt.
   */
  async send(request: NetworkRequest, onNoReply: () => void): Promise<void> {
    if (request.isNotValid) return;
    this.failures = 0;
    while (!this.isClosed) {
      await request.sendAsync().catch(() => {});
      // A reply that is forged or belongs to another request may be neither a success nor a
      // refusal. The request is then repeated.
      const code = request.refusalCode;
      if (request.isSuccess || request.isTooLarge || (code && !refusedUnread.has(code))) return;
      onNoReply();
      await this.waitBeforeRetry(++this.failures);
    }
  }

  /** Waits before the next attempt, longer after each failure. `retryNow` ends this pause early. */
  async waitBeforeRetry(attempts: number): Promise<void> {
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

  /**
   * Ends the pause before the next attempt. Call this when the attempt will probably succeed now,
   * or when somebody is waiting for the reply.
   */
  retryNow(): void {
    this.failures = 0;
    this.wake();
  }

  /** Stops sending, and ignores replies that still arrive. */
  close(): void {
    this.isClosed = true;
    this.retryNow();
  }
}
