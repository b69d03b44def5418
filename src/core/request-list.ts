import { SerialQueue } from './run-loop';

/** Runs requests one after the other. For requests whose reply no caller waits for. */
export class RequestList {
  static readonly instance = new RequestList();

  private queue = new SerialQueue();

  addRequest(run: () => void | Promise<void>): void {
    this.queue.enqueue({ name: 'request', run });
  }

  /**
   * Called when the game has ended. A request that never gets its reply must not block the requests
   * of the next game.
   */
  reset(): void {
    this.queue = new SerialQueue();
  }
}
