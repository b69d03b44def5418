import { Logger } from './logger';

export interface Operation {
  readonly name: string;
  run(): void | Promise<void>;
}

/** Runs operations one after the other, even if one of them takes long or fails. */
export class SerialQueue {
  private readonly waiting: Operation[] = [];
  private running = false;

  enqueue(operation: Operation): void {
    this.waiting.push(operation);
    if (!this.running) void this.runQueuedOperations();
  }

  private async runQueuedOperations(): Promise<void> {
    this.running = true;
    // Lets the caller of `enqueue` finish what it is doing before the first operation begins.
    await null;
    for (let next = this.waiting.shift(); next; next = this.waiting.shift()) {
      try {
        await next.run();
      } catch (error) {
        Logger.error(`Operation ${next.name} failed:`, error);
      }
    }
    this.running = false;
  }
}

/**
 * Runs work that must not happen in the middle of something else, such as a save. The work usually
 * starts right after the current code has finished, still in the same frame.
 */
export const RunLoop = { serialQueue: new SerialQueue() };
