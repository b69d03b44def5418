import { createHash } from 'node:crypto';
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { projectFolder } from './paths';
import { trackProgress } from './progress';

const folder = `${projectFolder}/build/cache/pictures`;

/** A file's name that stands for all that a result depends on. */
export function cacheKey(...parts: readonly unknown[]): string {
  return createHash('md5').update(JSON.stringify(parts)).digest('hex');
}

const running = new Map<string, Promise<Uint8Array>>();

/** What was made once under this name is read, else it is made and cached. */
export function cached(name: string, make: () => Promise<Uint8Array>): Promise<Uint8Array> {
  const shared = running.get(name);
  if (shared) return shared;
  const work = readOrMake(`${folder}/${name}`, make).finally(() => running.delete(name));
  running.set(name, work);
  return work;
}

async function readOrMake(path: string, make: () => Promise<Uint8Array>): Promise<Uint8Array> {
  try {
    return await readFile(path);
  } catch {
    const bytes = await trackProgress(make());
    await mkdir(dirname(path), { recursive: true });
    // Builds may run side by side: nobody reads half a file.
    const part = `${path}.${process.pid}`;
    await writeFile(part, bytes);
    await rename(part, path);
    return bytes;
  }
}

/** Nobody knows what will be asked for again: what is older than this is drawn anew if it is. */
const DAYS = 14;

export async function removeOldCacheFiles(): Promise<void> {
  const oldest = Date.now() - DAYS * 24 * 60 * 60 * 1000;
  const entries = await readdir(folder, { recursive: true, withFileTypes: true }).catch(() => []);
  for (const entry of entries) {
    const path = join(entry.parentPath, entry.name);
    if (entry.isFile() && (await stat(path)).mtimeMs < oldest) await rm(path, { force: true });
  }
}
