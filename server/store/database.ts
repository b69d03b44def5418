import { existsSync } from 'node:fs';
import { rm, statfs } from 'node:fs/promises';
import type { Server } from 'node:net';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import { open, type RootDatabase } from 'lmdb';
import { limits } from '../limits';
import { Lru } from '../lru';
import type { Cipher } from './cipher';
import { listenForCopyRequests } from './copy-requests';
import { noteClosed } from './find-damage';
import type { FolderLock } from './folder-lock';
import { StoreError } from './store-error';
import { type View, Views } from './views';

/** New values by key; null removes the key. */
export type Writes = ReadonlyMap<string, Uint8Array | null>;

/** The part of a database that a store needs. Tests implement it in memory. */
export type Storage = Pick<Database, 'get' | 'keys' | 'view' | 'write' | 'keyFor' | 'close'>;

export type Lmdb = RootDatabase<Uint8Array, string>;

export const openLmdb = (folder: string): Lmdb =>
  open(folder, {
    encoding: 'binary',
    // Otherwise a write would be confirmed before it is on the disk.
    overlappingSync: false,
    // Otherwise a failed write would also reject a promise that nobody handles.
    eventTurnBatching: false,
  });

/** The disk counts as full if fewer bytes than this are free. */
const MIN_FREE_BYTES = 16 * 1024 * 1024;

/** A key-value store on the disk, with encrypted values. */
export class Database {
  /** Decrypted values, because players who are online need the same ones again and again. */
  private readonly cache = new Lru<string, Uint8Array>(
    limits.cachedRecordBytes,
    ({ length }) => length,
  );
  /**
   * Views (values that are calculated from many documents, such as rankings) read values without
   * adding them to the cache, because it is meant for players who are online.
   */
  private readonly views = new Views({
    keys: (...range) => this.keys(...range),
    get: (key) => this.cache.peek(key) ?? this.readUncached(key),
  });
  private readonly damaged = new Set<string>();
  private isWritable = true;
  private lastCopy: Promise<unknown> = Promise.resolve();
  private closing: Promise<void> | null = null;
  private readonly copyRequests: Server;

  constructor(
    private readonly folder: string,
    private lmdb: Lmdb,
    private readonly cipher: Cipher,
    private readonly lock: FolderLock,
  ) {
    this.copyRequests = listenForCopyRequests(folder, (...order) => this.copyTo(...order));
  }

  /** Throws a `StoreError` if the value is damaged. */
  get(key: string): Uint8Array | null {
    const cached = this.cache.peek(key);
    if (cached) return cached;
    const value = this.readUncached(key);
    if (value) this.cache.set(key, value);
    return value;
  }

  /**
   * Returns the keys that begin with `prefix`, in order. With `after`, returns only the keys that
   * follow it.
   */
  keys(prefix: string, limit?: number, after?: string): string[] {
    const from = after ? { start: after, exclusiveStart: true } : { start: prefix };
    return [...this.lmdb.getKeys({ ...from, end: `${prefix}\uffff`, limit })];
  }

  /** Returns the view of a folder. See `Documents.view`. */
  view<V extends View<unknown>>(
    folder: string,
    make: () => V,
    fits: (view: V) => boolean,
  ): Promise<V> {
    return this.views.open(folder, make, fits);
  }

  /**
   * Stores either all of the writes or none. When the promise resolves, they are on the disk and
   * survive a crash of the machine.
   */
  async write(writes: Writes): Promise<void> {
    // The disk is checked before the write, because LMDB adds lines of its own to the log for every
    // write that fails.
    if (!this.isWritable && (await this.isDiskFull())) throw new StoreError('The disk is full.');
    const tellViews = this.views.prepareUpdate(writes);
    const stored = [...writes].map(
      ([key, value]) => [key, value && this.cipher.encrypt(key, value)] as const,
    );
    try {
      await this.lmdb.batch(() => {
        for (const [key, value] of stored) {
          void (value ? this.lmdb.put(key, value) : this.lmdb.remove(key));
        }
      });
    } catch (error) {
      const reason = await this.explainWriteError(error as CommitError);
      const text = `Players can't be saved: ${reason}.`;
      if (this.isWritable)
        console.error(`${text} The game asks them to wait until saving works again.`);
      this.isWritable = false;
      await this.reopenIfUnusable();
      throw new StoreError(text);
    }
    if (!this.isWritable) console.log('Players can be saved again.');
    this.isWritable = true;
    for (const [key, value] of writes) {
      if (value) this.cache.set(key, value);
      else this.cache.delete(key);
    }
    tellViews();
  }

  /** Derives a key for this purpose from the store's secret. */
  keyFor(purpose: string): Buffer {
    return this.cipher.keyFor(purpose);
  }

  /**
   * Copies the database into an empty folder while reads and writes continue. If the copy fails, it
   * is removed, because it may have filled the disk that the writes need. Only one copy is made at
   * a time. When it is this copy's turn, it is cancelled if `isStillWanted` returns false.
   */
  copyTo(target: string, isStillWanted = () => true): Promise<void> {
    const copy = this.lastCopy.then(async () => {
      // Waits a moment, so that the server notices if the backup was cancelled right after it was
      // requested.
      await setImmediate();
      if (!isStillWanted()) throw new Error('the backup was cancelled.');
      await this.copyLmdbTo(target);
    });
    this.lastCopy = copy.catch(() => {});
    return copy;
  }

  /**
   * Closes the database. Further calls don't close it again, because another process may be using
   * the folder by then.
   */
  close(): Promise<void> {
    this.closing ??= this.closeAndUnlock();
    return this.closing;
  }

  private async closeAndUnlock(): Promise<void> {
    this.copyRequests.close();
    await this.closeLmdbAfterCopy();
    await noteClosed(this.folder);
    await this.lock.release();
  }

  private readUncached(key: string): Uint8Array | null {
    const stored = this.lmdb.get(key);
    if (!stored) return null;
    try {
      return this.cipher.decrypt(key, stored);
    } catch {
      const text = `The record "${key}" is damaged.`;
      if (!this.damaged.has(key)) {
        console.error(
          `${text} Players who need it can't continue. To repair it, restore a backup.`,
        );
      }
      this.damaged.add(key);
      throw new StoreError(text);
    }
  }

  private async copyLmdbTo(target: string): Promise<void> {
    const file = join(target, 'data.mdb');
    if (existsSync(file)) throw new Error(`${file} already exists.`);
    await this.lmdb.backup(target, false).catch(async (error: unknown) => {
      await rm(file, { force: true });
      throw error;
    });
  }

  private async explainWriteError(error: CommitError): Promise<string> {
    const cause = await error.commitError?.catch((reason: Error) => reason);
    // The rest of the message is only useful for debugging LMDB. A full disk is checked separately,
    // because LMDB reports it as an "input/output error".
    const [message = ''] = (cause ?? error).message.split(':');
    return (await this.isDiskFull()) ? `the disk that holds ${this.folder} is full` : message;
  }

  private async isDiskFull(): Promise<boolean> {
    const { bavail, bsize } = await statfs(this.folder);
    return bavail * bsize < MIN_FREE_BYTES;
  }

  /**
   * Reopens the database if LMDB has stopped working: when a write fails at the very end of a
   * commit, LMDB refuses all reads and hangs at the next write.
   */
  private async reopenIfUnusable(): Promise<void> {
    this.lmdb.resetReadTxn();
    try {
      this.lmdb.get('any');
    } catch {
      await this.closeLmdbAfterCopy();
      this.lmdb = openLmdb(this.folder);
    }
  }

  /**
   * Closes the database. First waits for a copy that is being made, because closing the database
   * under the copy's thread would crash the process.
   */
  private async closeLmdbAfterCopy(): Promise<void> {
    await this.lastCopy;
    await this.lmdb.close();
  }
}

/** An error of LMDB. Its actual reason arrives later, as the rejection of `commitError`. */
interface CommitError extends Error {
  readonly commitError?: Promise<never>;
}
