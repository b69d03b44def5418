import { randomBytes } from 'node:crypto';
import { constants, existsSync, readdirSync, statSync } from 'node:fs';
import { access, chmod, mkdir, open, readFile, rename } from 'node:fs/promises';
import { join } from 'node:path';
import { SetupError } from '../setup-error';
import { Cipher } from './cipher';
import { Database, type Lmdb, openLmdb } from './database';
import { findDamage } from './find-damage';
import { FolderLock, requireDiskSpace } from './folder-lock';

/**
 * Beginning of the name of the subfolder in which a backup is made. Only a killed backup leaves this
 * subfolder behind.
 */
export const UNFINISHED_BACKUP = 'players.unfinished';

const SECRET_LENGTH = 64;
/** Number of stored values on which the secret is tried, because a single value may be damaged. */
const SAMPLES = 100;

/**
 * Opens the database with the players of a data folder. Without `givenSecret`, a secret is created
 * at the first start and stored next to the players. Throws if the players are damaged, missing or
 * only partly restored, and leaves the files as they are: a server that started with an empty store
 * would treat every player as new.
 */
export async function openDatabase(dataDir: string, givenSecret?: string): Promise<Database> {
  const folder = join(dataDir, 'players');
  const secretFile = join(dataDir, 'secret');
  await makeFolder(folder).catch((error: Error) => {
    throw new SetupError(`DATA_DIR can't be used: ${error.message}`);
  });
  const lock = await FolderLock.take(folder);
  let lmdb: Lmdb | undefined;
  try {
    await checkFiles(dataDir, folder, secretFile);
    lmdb = openLmdb(folder);
    const isEmpty = [...lmdb.getKeys({ limit: 1 })].length === 0;
    const cipher = new Cipher(givenSecret ?? (await readOrCreateSecret(secretFile, isEmpty)));
    if (!isEmpty && !canDecrypt(cipher, lmdb)) {
      throw new SetupError(`The players in ${dataDir} were stored with another STORE_SECRET.`);
    }
    return new Database(folder, lmdb, cipher, lock);
  } catch (error) {
    await lmdb?.close();
    await lock.release();
    throw error;
  }
}

async function makeFolder(folder: string): Promise<void> {
  await mkdir(folder, { recursive: true, mode: 0o700 });
  await chmod(folder, 0o700);
  // Throws if the server may not read and write these files, for example because another user has
  // copied a backup back. Otherwise they would be reported as damaged, and the operator would
  // restore an older backup for nothing.
  for (const name of ['data.mdb', 'lock.mdb']) {
    const file = join(folder, name);
    if (existsSync(file)) await access(file, constants.R_OK | constants.W_OK);
  }
  if (!existsSync(join(folder, 'lock.mdb'))) await requireDiskSpace(folder);
}

async function checkFiles(dataDir: string, folder: string, secretFile: string): Promise<void> {
  const size = statSync(join(folder, 'data.mdb'), { throwIfNoEntry: false })?.size ?? 0;
  if (size > 0) {
    const damage = await findDamage(folder);
    if (!damage) return;
    throw new SetupError(
      `The players in ${folder} are damaged or incomplete. Restore a backup. (${damage})`,
    );
  } else if (existsSync(join(folder, 'CURRENT'))) {
    throw new SetupError(
      `The players in ${folder} are from an earlier version, and this one can't read them. ` +
        `To start without players, move that folder and ${secretFile} away.`,
    );
  } else if (existsSync(secretFile)) {
    throw new SetupError(
      `The players who belong to ${secretFile} are missing in ${folder}. Restore a backup. ` +
        'To start without players, remove that file.',
    );
  }
  const remains = readdirSync(dataDir).find((name) => name.startsWith(UNFINISHED_BACKUP));
  if (remains) {
    throw new SetupError(
      `${dataDir} contains only the remains of a backup that was killed. Restore another backup. ` +
        `To start without players, remove ${join(dataDir, remains)}.`,
    );
  }
}

/** Whether the stored values were encrypted with this cipher's secret. */
function canDecrypt(cipher: Cipher, lmdb: Lmdb): boolean {
  for (const key of lmdb.getKeys({ limit: SAMPLES })) {
    try {
      cipher.decrypt(key, lmdb.get(key) as Uint8Array);
      return true;
    } catch {}
  }
  return false;
}

async function readOrCreateSecret(path: string, mayCreate: boolean): Promise<string> {
  if (existsSync(path)) {
    const text = await readFile(path, 'utf8').catch((error: Error) => {
      throw new SetupError(`DATA_DIR can't be used: ${error.message}`);
    });
    const secret = text.trim();
    if (secret.length === SECRET_LENGTH) return secret;
    throw new SetupError(`${path} is damaged. Restore it from a backup.`);
  }
  if (!mayCreate)
    throw new SetupError(
      `The secret that decrypts the players is missing. Set STORE_SECRET, or restore ${path} from a backup.`,
    );
  const secret = randomBytes(SECRET_LENGTH / 2).toString('hex');
  const file = await open(`${path}.new`, 'w', 0o600);
  await file.writeFile(secret);
  await file.sync();
  await file.close();
  await rename(`${path}.new`, path);
  return secret;
}
