import { messageOf } from '../engine';

/** With this the game's asynchronous work fails; receivers read its message only. */
export class PromiseError extends Error {
  static from(cause: unknown): PromiseError {
    if (cause instanceof PromiseError) return cause;
    return new PromiseError(messageOf(cause), { cause });
  }

  /** As `work`; should it fail, with a line that says what failed by it. */
  static withContext<T>(what: string, work: Promise<T>): Promise<T> {
    return work.catch((cause) => {
      throw new PromiseError(`${what} ${cause}`, { cause });
    });
  }

  override toString(): string {
    return this.message;
  }
}
