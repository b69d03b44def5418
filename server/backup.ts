import { existsSync } from 'node:fs';
import { chown, copyFile, mkdir, readdir, rename, rm, stat } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import type { Settings } from './settings';
import { SetupError } from './setup-error';
import { orderCopy } from './store/copy-orders';
import type { Database } from './store/database';
import { openDatabase } from './store/open-database';

/**
 * npm run backup -- FOLDER: copies the players, also while a server runs, and reads the whole copy.
 * A server starts from it when DATA_DIR names it.
 */
export async function backUp(settings: Settings, target: string | undefined): Promise<void> {
  const { dataDir, storeSecret } = settings;
  if (!target) throw new SetupError('Name a new folder: npm run backup -- FOLDER');
  const folder = resolve(target);
  const to = join(folder, 'players');
  const secretFile = join(dataDir, 'secret');
  await actAsOwner(dataDir, folder);
  if (existsSync(to)) throw new SetupError(`${to} is there already. Name a new folder.`);
  if (!storeSecret && !existsSync(secretFile)) {
    throw new SetupError('Set STORE_SECRET as the server has it.');
  }

  await copyPlayers(settings, to).catch((error: Error) => {
    throw new SetupError(`The players can't be copied: ${error.message}`);
  });
  if (!storeSecret) await copyFile(secretFile, join(folder, 'secret'));

  const copy = await openDatabase(folder, storeSecret);
  const damaged = copy.keys('').filter((key) => !isSound(copy, key));
  await copy.close();
  if (damaged.length > 0) throw new SetupError('Keep an earlier backup beside this one.');
  console.log(`The players are backed up in ${folder}.`);
}

/**
 * A server that runs as a user of its own writes the copy, and is to open it after a restore: so root makes it
 * as that user.
 */
async function actAsOwner(dataDir: string, folder: string): Promise<void> {
  const { uid, gid } = await stat(join(dataDir, 'players/data.mdb')).catch(({ code }) => {
    throw new SetupError(
      code === 'EACCES'
        ? `The players in ${dataDir} belong to another user. Make the backup as that one, or as root.`
        : `There are no players in ${dataDir}.`,
    );
  });
  if (process.getuid?.() !== 0 || uid === 0) return;
  await mkdir(folder, { recursive: true });
  if ((await readdir(folder)).length === 0) await chown(folder, uid, gid);
  process.setgroups?.([gid]);
  process.setgid?.(gid);
  process.setuid?.(uid);
}

async function copyPlayers({ dataDir, storeSecret }: Settings, to: string): Promise<void> {
  // One that was broken off must not look like a backup.
  const unfinished = `${to}.unfinished`;
  await rm(unfinished, { recursive: true, force: true });
  await mkdir(unfinished, { recursive: true, mode: 0o700 });
  if (!(await orderCopy(join(dataDir, 'players'), unfinished))) {
    const players = await openDatabase(dataDir, storeSecret);
    await players.copyTo(unfinished).finally(() => players.close());
  }
  await rename(unfinished, to);
}

function isSound(database: Database, key: string): boolean {
  try {
    return database.get(key) !== null;
  } catch {
    return false;
  }
}
