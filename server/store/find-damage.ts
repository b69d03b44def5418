import { execFile } from 'node:child_process';
import { createRequire } from 'node:module';
import { promisify } from 'node:util';

const lmdb = createRequire(import.meta.url).resolve('lmdb');

/**
 * Reads a whole database, and resolves with what is wrong with it. Damaged pages can end the process
 * that reads them, so another one does.
 */
export async function findDamage(folder: string): Promise<string | null> {
  const script = `(${readAll})(require(process.argv[1]), process.argv[2])`;
  try {
    await promisify(execFile)(process.execPath, ['-e', script, lmdb, folder]);
    return null;
  } catch (error) {
    const { signal, stderr } = error as { signal?: string; stderr?: string };
    return signal ?? /^Error: (.*)/m.exec(stderr ?? '')?.[1] ?? String(error);
  }
}

/** Runs as text: it can use nothing but its arguments. */
function readAll({ open }: typeof import('lmdb'), folder: string): void {
  const database = open<Uint8Array, string>(folder, { encoding: 'binary', readOnly: true });
  const { entryCount } = database.getStats() as { entryCount: number };
  let found = 0;
  for (const key of database.getKeys()) {
    if (found > entryCount || !database.doesExist(key)) break;
    found++;
  }
  if (found !== entryCount) throw new Error(`${found} of ${entryCount} entries were found.`);
}
