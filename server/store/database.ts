import { randomBytes } from 'node:crypto';
import { chmod, mkdir, open, readFile, rename } from 'node:fs/promises';
import { join } from 'node:path';
import { ClassicLevel } from 'classic-level';
import { limits } from '../limits';
import { Lru } from '../lru';
import { SetupError } from '../setup-error';
import { Cipher } from './cipher';
import { folderOf, Mirror } from './mirror';

/** New values by key; null removes the key. */
export type Writes = ReadonlyMap<string, Uint8Array | null>;

/** Its value tells whether a secret is the one that the database was written with. */
const PROBE = 'probe';

/** What a store needs of its database. */
export type Storage = Pick<Database, 'get' | 'scan' | 'mirror' | 'write' | 'keyFor' | 'close'>;

/** Encrypted values by key, on the disk. */
export class Database {
  private readonly mirrors = new Lru<string, Mirror>(limits.mirroredDocuments, ({ size }) => size);

  private constructor(
    private readonly level: ClassicLevel<string, Uint8Array>,
    private readonly cipher: Cipher,
  ) {}

  /** Without a secret, one is made at the first start and stored in the data folder. */
  static async open(dataDir: string, secret?: string): Promise<Database> {
    const folder = join(dataDir, 'players');
    await mkdir(folder, { recursive: true, mode: 0o700 })
      .then(() => chmod(folder, 0o700))
      .catch((error: Error) => {
        throw new SetupError(`DATA_DIR can't be used: ${error.message}`);
      });
    const level = new ClassicLevel<string, Uint8Array>(folder, { valueEncoding: 'view' });
    await level.open().catch((error: Error) => {
      const { code, message } = (error.cause ?? error) as NodeJS.ErrnoException;
      throw new SetupError(
        code === 'LEVEL_LOCKED'
          ? `Another server is using ${folder}. Set DATA_DIR to another one.`
          : `The players in ${folder} can't be read, and are left as they are: ${message}`,
      );
    });
    try {
      const isEncrypted = await level.has(PROBE);
      const cipher = new Cipher(secret ?? (await secretIn(dataDir, !isEncrypted)));
      const database = new Database(level, cipher);
      if (!isEncrypted) await database.encryptAll();
      if (database.isReadable()) return database;
      throw new SetupError(`The players in ${dataDir} were stored with another STORE_SECRET.`);
    } catch (error) {
      await level.close();
      throw error;
    }
  }

  /** Synchronous: a value is found in a tenth of the time that it takes to ask a thread for it. */
  get(key: string): Uint8Array | null {
    const stored = this.level.getSync(key);
    return stored ? this.cipher.decrypt(stored) : null;
  }

  /** The entries whose keys begin with `prefix`, in the order of their keys. */
  async scan(prefix: string, limit = Infinity): Promise<[string, Uint8Array][]> {
    const entries = await this.level.iterator({ gte: prefix, lt: `${prefix}\uffff`, limit }).all();
    return entries.map(([key, stored]) => [key, this.cipher.decrypt(stored)]);
  }

  /** The documents of a folder. Only the first call reads the disk. */
  async mirror(folder: string): Promise<readonly unknown[]> {
    const mirror = this.mirrors.get(folder) ?? new Mirror(() => this.scan(folder));
    this.mirrors.set(folder, mirror);
    return mirror.documents();
  }

  /** All or nothing. When this resolves, the writes outlive whatever happens to the machine. */
  async write(writes: Writes): Promise<void> {
    const batch = this.level.batch();
    for (const [key, value] of writes) {
      if (value) batch.put(key, this.cipher.encrypt(value));
      else batch.del(key);
    }
    await batch.write({ sync: true });
    for (const [key, value] of writes) this.mirrors.get(folderOf(key))?.update(key, value);
  }

  keyFor(purpose: string): Buffer {
    return this.cipher.keyFor(purpose);
  }

  close(): Promise<void> {
    return this.level.close();
  }

  private isReadable(): boolean {
    try {
      return this.get(PROBE) !== null;
    } catch {
      return false;
    }
  }

  /** A database without the probe is new, or from the time when values were stored as they are. */
  private async encryptAll(): Promise<void> {
    const writes = new Map<string, Uint8Array | null>([[PROBE, Buffer.from(PROBE)]]);
    for await (const [key, value] of this.level.iterator()) {
      // No request log names those replies, so nothing would ever remove them.
      writes.set(key, key.startsWith('reply!') ? null : value);
    }
    await this.write(writes);
    if (writes.size > 1) await this.level.compactRange('', '\uffff');
  }
}

async function secretIn(dataDir: string, mayCreate: boolean): Promise<string> {
  const path = join(dataDir, 'secret');
  try {
    return (await readFile(path, 'utf8')).trim();
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error;
  }
  if (!mayCreate) throw new SetupError(`Set STORE_SECRET: the players in ${dataDir} need it.`);
  const secret = randomBytes(32).toString('hex');
  const file = await open(`${path}.new`, 'w', 0o600);
  await file.writeFile(secret);
  await file.sync();
  await file.close();
  await rename(`${path}.new`, path);
  return secret;
}
