import { SerialQueue } from './run-loop';

/** Requests that nobody waits for: one after the other, in their order. */
export class RequestList {
  static readonly instance = new RequestList();

  private queue = new SerialQueue();

  addRequest(run: () => void | Promise<void>): void {
    this.queue.enqueue({ name: 'request', run });
  }

  /** The game has ended, and a request that will never hear of its reply holds up no later game. */
  reset(): void {
    this.queue = new SerialQueue();
  }
}
