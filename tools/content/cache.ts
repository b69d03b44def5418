import { createHash } from 'node:crypto';
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { projectFolder } from './paths';
import { countTowardsProgress } from './progress';

const folder = `${projectFolder}/build/cache/pictures`;

/**
 * Returns a hash of everything on which a result depends. The hash is the name of the result in the
 * cache.
 */
export function cacheKey(...parts: readonly unknown[]): string {
  return createHash('md5').update(JSON.stringify(parts)).digest('hex');
}

const running = new Map<string, Promise<Uint8Array>>();

/** Returns the cached file with this name. If there is none, makes and caches it. */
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
    const bytes = await countTowardsProgress(make());
    await mkdir(dirname(path), { recursive: true });
    // Several builds may run at once, so the file gets its final name only when it is complete.
    const part = `${path}.${process.pid}`;
    await writeFile(part, bytes);
    await rename(part, path);
    return bytes;
  }
}

/**
 * Age in days at which a file is removed from the cache. If it is needed again, it is made again.
 */
const DAYS = 14;

export async function removeOldCacheFiles(): Promise<void> {
  const oldest = Date.now() - DAYS * 24 * 60 * 60 * 1000;
  const entries = await readdir(folder, { recursive: true, withFileTypes: true }).catch(() => []);
  for (const entry of entries) {
    const path = join(entry.parentPath, entry.name);
    if (entry.isFile() && (await stat(path)).mtimeMs < oldest) await rm(path, { force: true });
  }
}
