import { existsSync } from 'node:fs';
import { copyFile, mkdir } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { type Owner, ownerOf } from './owner';
import type { Settings } from './settings';
import { SetupError } from './setup-error';
import { orderCopy } from './store/copy-orders';
import type { Database } from './store/database';
import { openDatabase } from './store/open-database';
import { makeWhole } from './unfinished';

/**
 * npm run backup -- FOLDER: copies the players, also while a server runs, and reads the whole copy.
 * A server starts from it when DATA_DIR names it.
 */
export async function backUp(settings: Settings, target: string | undefined): Promise<void> {
  const { dataDir, storeSecret } = settings;
  if (!target) throw new SetupError('Name a new folder: npm run backup -- FOLDER');
  const folder = resolve(target);
  const secretFile = join(dataDir, 'secret');
  const owner = await ownerOfPlayers(dataDir);
  if (!storeSecret && !existsSync(secretFile)) {
    throw new SetupError('Set STORE_SECRET as the server has it.');
  }

  let isDamaged = false;
  await makeWhole(folder, owner, async (made) => {
    await copyPlayers(settings, join(made, 'players'));
    if (!storeSecret) await copyFile(secretFile, join(made, 'secret'));
    const copy = await openDatabase(made, storeSecret).catch(({ message }: Error) => {
      throw new Error(`the copy can't be opened. ${message}`);
    });
    isDamaged = !copy.keys('').every((key) => isSound(copy, key));
    await copy.close();
  }).catch((error: Error) => {
    if (error instanceof SetupError) throw error;
    throw new SetupError(`The players can't be copied: ${error.message}`);
  });
  if (isDamaged) throw new SetupError('Keep an earlier backup beside this one.');
  console.log(`The players are backed up in ${folder}.`);
}

const ownerOfPlayers = (dataDir: string): Promise<Owner> =>
  ownerOf(join(dataDir, 'players/data.mdb')).catch(({ code }) => {
    throw new SetupError(
      code === 'EACCES'
        ? `The players in ${dataDir} belong to another user. Make the backup as that one, or as root.`
        : `There are no players in ${dataDir}.`,
    );
  });

async function copyPlayers({ dataDir, storeSecret }: Settings, to: string): Promise<void> {
  await mkdir(to, { mode: 0o700 });
  if (await orderCopy(join(dataDir, 'players'), to)) return;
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
