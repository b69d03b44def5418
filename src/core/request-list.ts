import { SerialQueue } from './serial-queue';

/** Runs requests one after the other. It is meant for requests whose reply no caller waits for. */
export class RequestList {
  static readonly instance = new RequestList();

  private queue = new SerialQueue();

  addRequest(run: () => void | Promise<void>): void {
    this.queue.enqueue({ name: 'request', run });
  }

  /**
   * Starts a new queue when the game has ended. Otherwise, a request that never gets its reply
   * would block the requests of the next game.
   */
  reset(): void {
    this.queue = new SerialQueue();
  }
}
