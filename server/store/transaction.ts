import type { Storage, Writes } from './database';

/** What one request reads and changes. Nothing is stored before it ends, and then all at once. */
export class Transaction {
  readonly writes = new Map<string, Uint8Array | null>();
  /** Another transaction has changed what this one read. */
  hasConflict = false;
  private readonly readKeys = new Set<string>();
  private readonly readPrefixes: string[] = [];

  constructor(
    private readonly database: Storage,
    private readonly written: (
      matches: (writes: Writes) => boolean,
    ) => Promise<unknown> | undefined,
  ) {}

  async read(key: string): Promise<Uint8Array | null> {
    const own = this.writes.get(key);
    if (own !== undefined) return own;
    this.readKeys.add(key);
    await this.written((writes) => writes.has(key));
    return this.database.get(key);
  }

  /** The values whose keys begin with `prefix`, in the order of their keys. */
  readAll(prefix: string): Promise<Map<string, Uint8Array>> {
    this.readPrefixes.push(prefix);
    return this.peekAll(prefix);
  }

  /** The documents of a folder as the last commit left them: without own writes, and no conflict. */
  async peekFolder(folder: string): Promise<readonly unknown[]> {
    await this.written((writes) => touches(writes, folder));
    return this.database.mirror(folder);
  }

  /** As `readAll`, but others may change them meanwhile without a conflict. */
  async peekAll(prefix: string, limit = Infinity): Promise<Map<string, Uint8Array>> {
    const own = [...this.writes].filter(([key]) => key.startsWith(prefix));
    await this.written((writes) => touches(writes, prefix));
    const found = new Map(await this.database.scan(prefix, limit + own.length));
    if (own.length === 0) return found;
    for (const [key, value] of own) {
      if (value) found.set(key, value);
      else found.delete(key);
    }
    return new Map([...found].sort(([a], [b]) => (a < b ? -1 : 1)).slice(0, limit));
  }

  write(key: string, value: Uint8Array): void {
    this.writes.set(key, value);
  }

  remove(key: string): void {
    this.writes.set(key, null);
  }

  async removeAll(prefix: string): Promise<void> {
    for (const key of (await this.readAll(prefix)).keys()) this.remove(key);
  }

  /** Takes back all that was written so far. */
  rollback(): void {
    this.writes.clear();
  }

  noteCommit(writes: Writes): void {
    for (const key of writes.keys()) this.hasConflict ||= this.readKeys.has(key);
    this.hasConflict ||= this.readPrefixes.some((prefix) => touches(writes, prefix));
  }
}

function touches(writes: Writes, prefix: string): boolean {
  for (const key of writes.keys()) if (key.startsWith(prefix)) return true;
  return false;
}
