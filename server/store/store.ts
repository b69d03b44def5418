import type { Storage, Writes } from './database';
import { openDatabase } from './open-database';
import { StoreError } from './store-error';
import { Transaction } from './transaction';

/** Writes of several transactions that go to the disk together. */
interface Batch {
  readonly writes: Map<string, Uint8Array | null>;
  readonly written: Promise<void>;
}

/** How often work is tried that keeps meeting conflicts. */
const MAX_ATTEMPTS = 20;

/**
 * All that the server remembers. Transactions run side by side without locks, and come out as if
 * they had run one after the other: one that read what another then changed is run again.
 */
export class Store {
  private readonly running = new Set<Transaction>();
  /** Committed, but not on the disk yet. */
  private readonly unwritten = new Set<Batch>();
  private filling: Batch | null = null;
  private lastWrite: Promise<unknown> = Promise.resolve();
  private lastRetry: Promise<unknown> = Promise.resolve();

  constructor(private readonly database: Storage) {}

  static async open(dataDir: string, secret?: string): Promise<Store> {
    return new Store(await openDatabase(dataDir, secret));
  }

  /** Resolves when the changes of `work` are on the disk. When it throws, none is stored. */
  async transact<T>(work: (transaction: Transaction) => Promise<T>): Promise<T> {
    let outcome = await this.attempt(work);
    for (let attempts = 1; !outcome; attempts++) {
      if (attempts === MAX_ATTEMPTS) {
        throw new StoreError('Others changed the same records all the time.');
      }
      // Retries take turns, or a crowd that wants the same key would collide again and again.
      const retry = this.lastRetry.then(() => this.attempt(work));
      this.lastRetry = retry.catch(() => {});
      outcome = await retry;
    }
    await outcome.written;
    return outcome.result;
  }

  /** A secret key for one purpose. A store that was restored, or lost, gives the same one. */
  keyFor(purpose: string): Buffer {
    return this.database.keyFor(purpose);
  }

  async close(): Promise<void> {
    await this.lastWrite;
    await this.database.close();
  }

  /** Null after a conflict. */
  private async attempt<T>(
    work: (transaction: Transaction) => Promise<T>,
  ): Promise<{ result: T; written?: Promise<void> } | null> {
    const transaction = new Transaction(this.database, (matches) => this.whenWritten(matches));
    this.running.add(transaction);
    try {
      const result = await work(transaction);
      return transaction.hasConflict ? null : { result, written: this.commit(transaction.writes) };
    } catch (error) {
      // It may have failed only because it saw half of another's change.
      if (transaction.hasConflict) return null;
      throw error;
    } finally {
      this.running.delete(transaction);
    }
  }

  private commit(writes: Writes): Promise<void> | undefined {
    if (writes.size === 0) return undefined;
    for (const transaction of this.running) transaction.detectConflict(writes);
    this.filling ??= this.nextBatch();
    for (const [key, value] of writes) this.filling.writes.set(key, value);
    return this.filling.written;
  }

  /** Takes all commits until the disk is free: a hundred players wait for one flush, not a hundred. */
  private nextBatch(): Batch {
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

  /** Settles when the disk has what was committed so far to the keys that match. */
  private whenWritten(matches: (writes: Writes) => boolean): Promise<unknown> | undefined {
    const last = [...this.unwritten].findLast(({ writes }) => matches(writes));
    return last?.written.catch(() => {});
  }
}
