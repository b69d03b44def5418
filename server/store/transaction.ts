import type { Storage, Writes } from './database';
import { readableEntries, type View } from './views';

/** Characters that LMDB takes of any kind. Only a stranger's text can make a key so long. */
const LONGEST_KEY = 650;

/** What one request reads and changes. Nothing is stored before it ends, and then all at once. */
export class Transaction {
  readonly writes = new Map<string, Uint8Array | null>();
  /** Another transaction has changed what this one read. */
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

  /** The values whose keys begin with `prefix`, in the order of their keys. */
  async readAll(prefix: string): Promise<Map<string, Uint8Array>> {
    this.readPrefixes.push(prefix);
    const found = new Map<string, Uint8Array>();
    for (const key of await this.keys(prefix)) found.set(key, this.get(key) as Uint8Array);
    return found;
  }

  /** The keys that begin with `prefix` and follow `after`. Others may add some without a conflict. */
  peekKeys(prefix: string, limit: number, after: string): Promise<readonly string[]> {
    return this.keys(prefix, limit, after);
  }

  /** As `readAll`, but without damaged ones, and others may change them meanwhile without a conflict. */
  async peekAll(prefix: string, limit?: number): Promise<Map<string, Uint8Array>> {
    return new Map(readableEntries(await this.keys(prefix, limit), (key) => this.get(key)));
  }

  /** A folder's view as the last commit left it: without own writes, and no conflict. */
  async view<V extends View<unknown>>(
    folder: string,
    make: () => V,
    fits: (view: V) => boolean,
  ): Promise<V> {
    await this.whenWritten((writes) => hasKeyWithPrefix(writes, folder));
    return this.database.view(folder, make, fits);
  }

  write(key: string, value: Uint8Array): void {
    if (key.length > LONGEST_KEY) throw new RangeError('The key is too long.');
    this.writes.set(key, value);
  }

  remove(key: string): void {
    this.writes.set(key, null);
  }

  async removeAll(prefix: string): Promise<void> {
    this.readPrefixes.push(prefix);
    for (const key of await this.keys(prefix)) this.remove(key);
  }

  /** Takes back all that was written so far. */
  rollback(): void {
    this.writes.clear();
  }

  detectConflict(writes: Writes): void {
    for (const key of writes.keys()) this.hasConflict ||= this.readKeys.has(key);
    this.hasConflict ||= this.readPrefixes.some((prefix) => hasKeyWithPrefix(writes, prefix));
  }

  private get(key: string): Uint8Array | null {
    return this.writes.get(key) ?? this.database.get(key);
  }

  /** Those that begin with `prefix`, in their order, or those of them that follow `after`. */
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
