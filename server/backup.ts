import { existsSync } from 'node:fs';
import { copyFile, mkdir, stat } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { writeBackupAtomically } from './atomic-backup';
import type { Settings } from './settings';
import { SetupError } from './setup-error';
import { copyThroughServerIfRunning } from './store/copy-requests';
import type { Database } from './store/database';
import { openDatabase } from './store/open-database';

/**
 * Implements `npm run backup -- FOLDER`: copies the players, even while a server is running, and
 * checks that the whole copy can be read. A server can use the copy as its DATA_DIR.
 */
export async function backUpPlayers(settings: Settings, target: string | undefined): Promise<void> {
  const { dataDir, storeSecret } = settings;
  if (!target) throw new SetupError('Name a new folder: npm run backup -- FOLDER');
  await requireServerUser(dataDir, target);
  const folder = resolve(target);
  const secretFile = join(dataDir, 'secret');
  if (!storeSecret && !existsSync(secretFile)) {
    throw new SetupError('Set STORE_SECRET to the same value as for the server.');
  }

  let damaged: string[] = [];
  await writeBackupAtomically(folder, async (made) => {
    await copyPlayers(settings, join(made, 'players'));
    if (!storeSecret) await copyFile(secretFile, join(made, 'secret'));
    const copy = await openDatabase(made, storeSecret).catch(({ message }: Error) => {
      throw new Error(`the copy can't be opened. ${message}`);
    });
    damaged = copy.keys('').filter((key) => !isSound(copy, key));
    await copy.close();
  }).catch((error: Error) => {
    if (error instanceof SetupError) throw error;
    throw new SetupError(`The players can't be backed up: ${error.message}`);
  });
  if (damaged.length > 0) {
    throw new SetupError(
      `${damaged.length} records are damaged in ${folder} and on the server. Keep an earlier backup as well.`,
    );
  }
  console.log(`The players are backed up in ${folder}.`);
}

/**
 * Throws unless the backup runs as the user who owns the players' files. Root in particular would
 * follow links that this user has made, and could overwrite any file of the machine.
 */
async function requireServerUser(dataDir: string, target: string): Promise<void> {
  const players = join(dataDir, 'players');
  const owner = await stat(players).then(
    ({ uid }) => `'#${uid}'`,
    ({ code }: NodeJS.ErrnoException) => (code === 'EACCES' ? 'SERVER_USER' : null),
  );
  if (owner && process.getuid && owner !== `'#${process.getuid()}'`) {
    throw new SetupError(
      `The players in ${dataDir} belong to another user. Run the backup as that user:\n` +
        `sudo --preserve-env=DATA_DIR,STORE_SECRET -u ${owner} npm run backup -- ${target}`,
    );
  }
  if (!existsSync(join(players, 'data.mdb'))) {
    throw new SetupError(`There are no players in ${dataDir}. Set DATA_DIR as for the server.`);
  }
}

async function copyPlayers({ dataDir, storeSecret }: Settings, to: string): Promise<void> {
  await mkdir(to, { mode: 0o700 });
  if (await copyThroughServerIfRunning(join(dataDir, 'players'), to)) return;
  const players = await openDatabase(dataDir, storeSecret);
  await players.copyTo(to).finally(() => players.close());
}

function isSound(database: Database, key: string): boolean {
  try {
    return database.get(key) !== null;
  } catch {
    return false;
  }
}
