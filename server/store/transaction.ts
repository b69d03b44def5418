import type { Storage, Writes } from './database';
import { readableEntries, type View } from './views';

/**
 * Maximum length of a key: LMDB limits its bytes, and a character can need three of them. Only text
 * from outside, such as an id that a client made up, can make a key longer.
 */
const LONGEST_KEY = 650;

/**
 * Everything that one request reads and changes. The changes are stored together when the request
 * has ended.
 */
export class Transaction {
  readonly writes = new Map<string, Uint8Array | null>();
  /** Whether another transaction has changed something that this transaction has read. */
  hasConflict = false;
  private readonly readKeys = new Set<string>();
  private readonly readPrefixes: string[] = [];

  constructor(
    private readonly database: Storage,
    private readonly whenWritten: (
      matches: (writes: Writes) => boolean,
    ) => Promise<unknown> | undefined,
  ) {}

  async read(key: string): Promise<Uint8Array | null> {
    const own = this.writes.get(key);
    if (own !== undefined) return own;
    if (key.length > LONGEST_KEY) return null;
    this.readKeys.add(key);
    await this.whenWritten((writes) => writes.has(key));
    return this.database.get(key);
  }

  /** Returns the values whose keys begin with `prefix`, in the order of their keys. */
  async readAll(prefix: string): Promise<Map<string, Uint8Array>> {
    this.readPrefixes.push(prefix);
    const found = new Map<string, Uint8Array>();
    for (const key of await this.keys(prefix)) found.set(key, this.get(key) as Uint8Array);
    return found;
  }

  /**
   * Returns up to `limit` keys that begin with `prefix` and follow `after`. It isn't a conflict if
   * other transactions add or remove such keys.
   */
  peekKeys(prefix: string, limit: number, after: string): Promise<readonly string[]> {
    return this.keys(prefix, limit, after);
  }

  /**
   * Like `readAll`, but leaves out damaged values, and doesn't cause a conflict if other
   * transactions change the values.
   */
  async peekAll(prefix: string, limit?: number): Promise<Map<string, Uint8Array>> {
    return new Map(readableEntries(await this.keys(prefix, limit), (key) => this.get(key)));
  }

  /**
   * Returns the view of a folder with all commits so far, but without this transaction's own
   * writes. If the folder changes later, this transaction can still be committed.
   */
  async view<V extends View<unknown>>(
    folder: string,
    make: () => V,
    fits: (view: V) => boolean,
  ): Promise<V> {
    await this.whenWritten((writes) => hasKeyWithPrefix(writes, folder));
    return this.database.view(folder, make, fits);
  }

  write(key: string, value: Uint8Array): void {
    if (key.length > LONGEST_KEY) throw new RangeError('The key is too long for the database.');
    this.writes.set(key, value);
  }

  remove(key: string): void {
    this.writes.set(key, null);
  }

  async removeAll(prefix: string): Promise<void> {
    this.readPrefixes.push(prefix);
    for (const key of await this.keys(prefix)) this.remove(key);
  }

  rollback(): void {
    this.writes.clear();
  }

  flagConflictWith(writes: Writes): void {
    for (const key of writes.keys()) this.hasConflict ||= this.readKeys.has(key);
    this.hasConflict ||= this.readPrefixes.some((prefix) => hasKeyWithPrefix(writes, prefix));
  }

  private get(key: string): Uint8Array | null {
    return this.writes.get(key) ?? this.database.get(key);
  }

  /**
   * Returns the keys that begin with `prefix`, in order. With `after`, returns only the keys that
   * follow it.
   */
  private async keys(prefix: string, limit = Infinity, after = ''): Promise<readonly string[]> {
    await this.whenWritten((writes) => hasKeyWithPrefix(writes, prefix));
    const own = [...this.writes].filter(([key]) => key.startsWith(prefix) && key > after);
    const stored = this.database.keys(prefix, limit + own.length, after);
    if (own.length === 0) return stored;
    const keys = new Set(stored);
    for (const [key, value] of own) {
      if (value) keys.add(key);
      else keys.delete(key);
    }
    return [...keys].sort().slice(0, limit);
  }
}

function hasKeyWithPrefix(writes: Writes, prefix: string): boolean {
  for (const key of writes.keys()) if (key.startsWith(prefix)) return true;
  return false;
}
