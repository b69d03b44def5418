import { execFile } from 'node:child_process';
import { readFile, stat, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import { promisify } from 'node:util';

const lmdb = createRequire(import.meta.url).resolve('lmdb');

/**
 * Returns a text that changes with every write to the database, and is different for every copy of
 * it.
 */
async function fileFingerprint(folder: string): Promise<string> {
  const { ino, size, ctimeNs } = await stat(join(folder, 'data.mdb'), { bigint: true });
  return [ino, size, ctimeNs].join();
}

const notePath = (folder: string): string => join(folder, 'closed');

/**
 * Call this when the database is closed. If the file is still the same at the next start, it
 * needn't be checked for damage.
 */
export async function noteClosed(folder: string): Promise<void> {
  const note = fileFingerprint(folder).then((state) => writeFile(notePath(folder), state));
  // A failed write does no harm: the next start then checks the whole database, which only takes
  // longer.
  await note.catch(() => {});
}

const isUnchangedSinceClose = async (folder: string): Promise<boolean> =>
  (await readFile(notePath(folder), 'utf8').catch(() => null)) === (await fileFingerprint(folder));

/**
 * Reads the whole database, and resolves with a description of its damage, or with null. Another
 * process does the reading, because damaged pages can crash it.
 */
export async function findDamage(folder: string): Promise<string | null> {
  if (await isUnchangedSinceClose(folder)) return null;
  const script = `(${readAll})(require(process.argv[1]), process.argv[2], Number(process.argv[3]))`;
  try {
    const { size } = await stat(join(folder, 'data.mdb'));
    await promisify(execFile)(process.execPath, ['-e', script, lmdb, folder, String(size)]);
    return null;
  } catch (error) {
    const { signal, stderr } = error as { signal?: string; stderr?: string };
    return signal ?? /^Error: (.*)/m.exec(stderr ?? '')?.[1] ?? String(error);
  }
}

/**
 * Runs in another process, which gets the source text of this function. So it can use nothing but
 * its arguments.
 */
async function readAll(
  { open, ABORT }: typeof import('lmdb'),
  folder: string,
  fileSize: number,
): Promise<void> {
  const options = { encoding: 'binary' } as const;
  const pages = open<Uint8Array, string>(folder, { ...options, readOnly: true });
  const stats = pages.getStats() as Record<'entryCount' | 'lastPageNumber' | 'pageSize', number>;
  const { entryCount, lastPageNumber, pageSize } = stats;
  // Usually, the file is complete, and reading the keys is enough. If its end is missing, values or
  // the list of free pages may be lost. So all values are read as well, and a trial write uses the
  // free pages.
  const isShort = fileSize < (lastPageNumber + 1) * pageSize;
  let found = 0;
  for (const key of pages.getKeys()) {
    if (found > entryCount || !(isShort ? pages.get(key) : pages.doesExist(key))) break;
    found++;
  }
  if (found !== entryCount) throw new Error(`${found} of ${entryCount} entries were found.`);
  if (!isShort) return;
  await pages.close();
  const written = open<Uint8Array, string>(folder, options);
  written.transactionSync(() => {
    written.putSync('trial', Buffer.alloc(pageSize));
    return ABORT;
  });
}
