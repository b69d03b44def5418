import type { Storage, Writes } from './database';
import { openDatabase } from './open-database';
import { StoreError } from './store-error';
import { Transaction } from './transaction';

/** Writes of several transactions, which are saved to the disk together. */
interface Batch {
  readonly writes: Map<string, Uint8Array | null>;
  readonly written: Promise<void>;
}

/** Number of attempts before a transaction with repeated conflicts fails. */
const MAX_ATTEMPTS = 20;

/**
 * Everything that the server stores. Transactions run at the same time without locks, but the
 * result is the same as if they had run one after the other: a transaction runs again if another
 * one has changed something that it read.
 */
export class Store {
  private readonly running = new Set<Transaction>();
  /** Batches that are committed, but not on the disk yet. */
  private readonly unwritten = new Set<Batch>();
  private filling: Batch | null = null;
  private lastWrite: Promise<unknown> = Promise.resolve();
  private lastRetry: Promise<unknown> = Promise.resolve();

  constructor(private readonly database: Storage) {}

  static async open(dataDir: string, secret?: string): Promise<Store> {
    return new Store(await openDatabase(dataDir, secret));
  }

  /**
   * Resolves when the changes of `work` are on the disk. If `work` throws, none of them is stored.
   * After a conflict with another transaction, `work` runs again.
   */
  async transact<T>(work: (transaction: Transaction) => Promise<T>): Promise<T> {
    let outcome = await this.attempt(work);
    for (let attempts = 1; !outcome; attempts++) {
      if (attempts === MAX_ATTEMPTS) {
        throw new StoreError(`Gave up after ${MAX_ATTEMPTS} conflicts with other requests.`);
      }
      // Retries run one after the other. Otherwise many requests that need the same key would
      // conflict again and again.
      const retry = this.lastRetry.then(() => this.attempt(work));
      this.lastRetry = retry.catch(() => {});
      outcome = await retry;
    }
    await outcome.written;
    return outcome.result;
  }

  /**
   * Returns a secret key for one purpose. The key stays the same even after a backup was restored
   * or the store was lost.
   */
  keyFor(purpose: string): Buffer {
    return this.database.keyFor(purpose);
  }

  async close(): Promise<void> {
    await this.lastWrite;
    await this.database.close();
  }

  /**
   * Runs `work` once, in a new transaction. Returns null if it was in conflict with another
   * transaction, so that the caller can try again.
   */
  private async attempt<T>(
    work: (transaction: Transaction) => Promise<T>,
  ): Promise<{ result: T; written?: Promise<void> } | null> {
    const transaction = new Transaction(this.database, (matches) => this.whenWritten(matches));
    this.running.add(transaction);
    try {
      const result = await work(transaction);
      return transaction.hasConflict ? null : { result, written: this.commit(transaction.writes) };
    } catch (error) {
      // `work` may have failed only because it saw half of another transaction's changes.
      if (transaction.hasConflict) return null;
      throw error;
    } finally {
      this.running.delete(transaction);
    }
  }

  private commit(writes: Writes): Promise<void> | undefined {
    if (writes.size === 0) return undefined;
    for (const transaction of this.running) transaction.flagConflictWith(writes);
    this.filling ??= this.startBatch();
    for (const [key, value] of writes) this.filling.writes.set(key, value);
    return this.filling.written;
  }

  /**
   * Collects all commits until the disk is free. So a hundred players wait for one write instead of
   * a hundred.
   */
  private startBatch(): Batch {
    const batch: Batch = {
      writes: new Map(),
      written: this.lastWrite.then(() => {
        this.filling = null;
        return this.database.write(batch.writes).finally(() => this.unwritten.delete(batch));
      }),
    };
    this.unwritten.add(batch);
    this.lastWrite = batch.written.catch(() => {});
    return batch;
  }

  /** Waits until all commits so far whose writes pass `matches` are on the disk, or have failed. */
  private whenWritten(matches: (writes: Writes) => boolean): Promise<unknown> | undefined {
    const last = [...this.unwritten].findLast(({ writes }) => matches(writes));
    return last?.written.catch(() => {});
  }
}
