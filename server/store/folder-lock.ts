import { join } from 'node:path';
import { open, type RootDatabase, type Transaction } from 'lmdb';
import { SetupError } from '../setup-error';

/** MDB_READERS_FULL */
const TAKEN = -30_790;

/**
 * Keeps a folder for one process: a second one that opened its database could undo the last commit
 * of the first. The lock is the only reader that a database of its own admits: the
 * system frees it when the process ends, however that happens, and containers see each other's.
 */
export class FolderLock {
  private constructor(
    private readonly database: RootDatabase,
    private reader: Transaction | null,
  ) {}

  static async take(folder: string): Promise<FolderLock> {
    let database: RootDatabase | undefined;
    try {
      database = open(join(folder, 'server.lock'), { maxReaders: 1, overlappingSync: false });
      return new FolderLock(database, database.useReadTransaction());
    } catch (error) {
      await database?.close();
      const { code, message } = error as { code?: unknown; message: string };
      throw new SetupError(
        code === TAKEN
          ? `Another server is using ${folder}. Set DATA_DIR to another one.`
          : `DATA_DIR can't be used: ${message}`,
      );
    }
  }

  async release(): Promise<void> {
    this.reader?.done();
    this.reader = null;
    await this.database.close();
  }
}
