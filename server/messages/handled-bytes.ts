import { limits } from '../limits';

/** Below this, a request passes whatever else comes from its address: all logins and most saves do. */
const ALWAYS_ACCEPTED_BYTES = 64 * 1024;

/** Bounds the memory of requests that arrive faster than they are handled, for each address. */
export class HandledBytes {
  private readonly byAddress = new Map<string, number>();

  hasRoom(address: string, bytes: number): boolean {
    return bytes < ALWAYS_ACCEPTED_BYTES || this.bytesOf(address) + bytes < limits.handledBytes;
  }

  /** Counts a request while it is handled. */
  async countDuring<Result>(
    address: string,
    bytes: number,
    work: Promise<Result>,
  ): Promise<Result> {
    this.byAddress.set(address, this.bytesOf(address) + bytes);
    try {
      return await work;
    } finally {
      const left = this.bytesOf(address) - bytes;
      if (left > 0) this.byAddress.set(address, left);
      else this.byAddress.delete(address);
    }
  }

  private bytesOf(address: string): number {
    return this.byAddress.get(address) ?? 0;
  }
}
