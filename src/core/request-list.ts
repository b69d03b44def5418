import { SerialQueue } from './run-loop';

/** Requests that nobody waits for: one after the other, in their order. */
export class RequestList {
  static readonly instance = new RequestList();

  private readonly queue = new SerialQueue();

  addRequest(run: () => void | Promise<void>): void {
    this.queue.enqueue({ name: 'request', run });
  }
}
