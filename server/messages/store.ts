import { ClassicLevel } from 'classic-level';

type Database = ClassicLevel<string, Uint8Array>;

/** All that the server remembers, by key. */
export class Store {
  private constructor(private readonly database: Database) {}

  static async open(folder: string): Promise<Store> {
    const database: Database = new ClassicLevel(folder, { valueEncoding: 'view' });
    await database.open().catch((error: Error) => {
      const used = (error.cause as NodeJS.ErrnoException | undefined)?.code === 'LEVEL_LOCKED';
      throw used
        ? new Error(`Another server is using ${folder}. Set DATA_DIR to another one.`)
        : error;
    });
    return new Store(database);
  }

  begin(): Transaction {
    return new Transaction(this.database);
  }

  close(): Promise<void> {
    return this.database.close();
  }
}

/** What one request reads and changes. Nothing is stored before `commit`, and then all at once. */
export class Transaction {
  private readonly changes = new Map<string, Uint8Array | null>();

  constructor(private readonly database: Database) {}

  get hasChanges(): boolean {
    return this.changes.size > 0;
  }

  async read(key: string): Promise<Uint8Array | null> {
    const changed = this.changes.get(key);
    return changed !== undefined ? changed : ((await this.database.get(key)) ?? null);
  }

  /** The values whose keys begin with this text, in the order of their keys. */
  async readAll(prefix: string): Promise<Map<string, Uint8Array>> {
    const found = new Map(await this.database.iterator(beginningWith(prefix)).all());
    for (const [key, value] of this.changes) {
      if (!key.startsWith(prefix)) continue;
      if (value) found.set(key, value);
      else found.delete(key);
    }
    return new Map([...found].sort(([a], [b]) => (a < b ? -1 : 1)));
  }

  write(key: string, value: Uint8Array): void {
    this.changes.set(key, value);
  }

  remove(key: string): void {
    this.changes.set(key, null);
  }

  async removeAll(prefix: string): Promise<void> {
    for (const key of await this.database.keys(beginningWith(prefix)).all()) this.remove(key);
  }

  /** When this resolves, the changes outlive whatever happens to the machine. */
  async commit(): Promise<void> {
    const changes = [...this.changes].map(([key, value]) =>
      value ? { type: 'put' as const, key, value } : { type: 'del' as const, key },
    );
    await this.database.batch(changes, { sync: true });
  }
}

const beginningWith = (prefix: string) => ({ gte: prefix, lt: `${prefix}\uffff` });
