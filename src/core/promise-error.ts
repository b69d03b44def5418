import { messageOf } from '../engine';

/**
 * The error with which the game's asynchronous functions fail. Their callers read only its message.
 */
export class PromiseError extends Error {
  static from(cause: unknown): PromiseError {
    if (cause instanceof PromiseError) return cause;
    return new PromiseError(messageOf(cause), { cause });
  }

  /** Returns the result of `work`. If `work` fails, the new error's message begins with `what`. */
  static withContext<T>(what: string, work: Promise<T>): Promise<T> {
    return work.catch((cause) => {
      throw new PromiseError(`${what} ${cause}`, { cause });
    });
  }

  override toString(): string {
    return this.message;
  }
}
