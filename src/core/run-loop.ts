import { Logger } from './logger';

export interface Operation {
  readonly name: string;
  run(): void | Promise<void>;
}

/** Runs one operation after the other, also when one takes long or fails. */
export class SerialQueue {
  private readonly waiting: Operation[] = [];
  private running = false;

  enqueue(operation: Operation): void {
    this.waiting.push(operation);
    if (!this.running) void this.drain();
  }

  private async drain(): Promise<void> {
    this.running = true;
    // Whoever enqueues first finishes its own step before the operation begins.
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

/** What has to wait until the present step of the game is over. */
export const RunLoop = { serialQueue: new SerialQueue() };
