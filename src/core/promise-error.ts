/** With this the game's asynchronous work fails; receivers read its message only. */
export class PromiseError extends Error {
  static from(cause: unknown): PromiseError {
    if (cause instanceof PromiseError) return cause;
    const message = cause instanceof Error ? cause.message : String(cause);
    return new PromiseError(message, { cause });
  }

  override toString(): string {
    return this.message;
  }
}
