import { execFile } from 'node:child_process';
import { readFile, stat, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import { promisify } from 'node:util';

const lmdb = createRequire(import.meta.url).resolve('lmdb');

/** What no copy has in common with its original, and no write leaves as it is. */
async function fileFingerprint(folder: string): Promise<string> {
  const { ino, size, ctimeNs } = await stat(join(folder, 'data.mdb'), { bigint: true });
  return [ino, size, ctimeNs].join();
}

const notePath = (folder: string): string => join(folder, 'closed');

/** To be called once it is closed: the next start need not read through what nobody has touched since. */
export async function noteClosed(folder: string): Promise<void> {
  const note = fileFingerprint(folder).then((state) => writeFile(notePath(folder), state));
  // Without it, the next start takes longer.
  await note.catch(() => {});
}

const isUnchangedSinceClose = async (folder: string): Promise<boolean> =>
  (await readFile(notePath(folder), 'utf8').catch(() => null)) === (await fileFingerprint(folder));

/**
 * Reads a whole database, and resolves with what is wrong with it. Damaged pages can end the process
 * that reads them, so another one does.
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

/** Runs as text: it can use nothing but its arguments. */
async function readAll(
  { open, ABORT }: typeof import('lmdb'),
  folder: string,
  fileSize: number,
): Promise<void> {
  const options = { encoding: 'binary' } as const;
  const pages = open<Uint8Array, string>(folder, { ...options, readOnly: true });
  const stats = pages.getStats() as Record<'entryCount' | 'lastPageNumber' | 'pageSize', number>;
  const { entryCount, lastPageNumber, pageSize } = stats;
  // As a rule the last pages are there. They may hold values, or the list of the free ones.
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
