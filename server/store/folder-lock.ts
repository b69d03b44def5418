import { existsSync } from 'node:fs';
import { rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { open, type RootDatabase, type Transaction } from 'lmdb';
import { SetupError } from '../setup-error';

const LOCK_FILE = 'server.lock';
/** LMDB's error code if a database admits no further reader. */
const MDB_READERS_FULL = -30_790;

/**
 * Number of attempts to lock a folder. It can stay locked for a few seconds by the previous server,
 * or by a backup that was started while no server was running.
 */
const ATTEMPTS = 20;
const RETRY_DELAY_MS = 250;

/**
 * Throws if the disk has no room for LMDB's lock files. LMDB maps them into memory, so without room
 * for them the process would crash.
 */
export async function requireDiskSpace(folder: string): Promise<void> {
  const trial = join(folder, 'trial');
  await writeFile(trial, Buffer.alloc(64 * 1024)).finally(() => rm(trial, { force: true }));
}

/**
 * Reserves a folder for one process, because a second process that opened the database could undo
 * the first one's latest commit. The lock is a reader of a separate small database that allows only
 * one reader. The system frees it when the process ends, even after a crash, and it also works
 * between containers.
 */
export class FolderLock {
  private constructor(
    private readonly database: RootDatabase,
    private reader: Transaction | null,
  ) {}

  static async take(folder: string, attempts = ATTEMPTS): Promise<FolderLock> {
    for (let attempt = 1; ; attempt++) {
      let database: RootDatabase | undefined;
      try {
        database = open(join(folder, LOCK_FILE), { maxReaders: 1, overlappingSync: false });
        return new FolderLock(database, database.useReadTransaction());
      } catch (error) {
        await database?.close();
        const { code, message } = error as { code?: unknown; message: string };
        if (code !== MDB_READERS_FULL) throw new SetupError(`DATA_DIR can't be used: ${message}`);
        if (attempt === attempts) {
          throw new SetupError(`Another server is using ${folder}. Set DATA_DIR to another one.`);
        }
        await setTimeout(RETRY_DELAY_MS);
      }
    }
  }

  /** Whether another process holds the lock. A folder that was never locked stays unchanged. */
  static async isTaken(folder: string): Promise<boolean> {
    if (!existsSync(join(folder, LOCK_FILE))) return false;
    const lock = await FolderLock.take(folder, 1).catch(() => null);
    await lock?.release();
    return lock === null;
  }

  async release(): Promise<void> {
    this.reader?.done();
    this.reader = null;
    await this.database.close();
  }
}
