import { limits } from '../limits';

/**
 * Requests below this size are always accepted, no matter how much else comes from the same
 * address. All logins and most saves are that small.
 */
const ALWAYS_ACCEPTED_BYTES = 64 * 1024;

/**
 * Limits the memory that requests from one address use if they arrive faster than they are handled.
 */
export class PendingBytes {
  private readonly byAddress = new Map<string, number>();

  hasRoom(address: string, bytes: number): boolean {
    return (
      bytes < ALWAYS_ACCEPTED_BYTES || this.pendingBytesOf(address) + bytes < limits.pendingBytes
    );
  }

  /** Counts the bytes of a request until `work` has finished. */
  async countDuring<Result>(
    address: string,
    bytes: number,
    work: Promise<Result>,
  ): Promise<Result> {
    this.byAddress.set(address, this.pendingBytesOf(address) + bytes);
    try {
      return await work;
    } finally {
      const left = this.pendingBytesOf(address) - bytes;
      if (left > 0) this.byAddress.set(address, left);
      else this.byAddress.delete(address);
    }
  }

  private pendingBytesOf(address: string): number {
    return this.byAddress.get(address) ?? 0;
  }
}
