import { readdirSync } from 'node:fs';
import { cacheKey } from './cache';
import { projectFolder } from './paths';
import { readWithoutComments } from './without-comments';

const hashes = new Map<string, string>();

/**
 * Returns a hash of the code in a folder of tools/content/, without comments. Cache keys contain
 * it, so that everything that this code makes is made again after the code has changed.
 */
export function hashCodeFolder(name: string): string {
  const known = hashes.get(name);
  if (known) return known;
  const folder = `${projectFolder}/tools/content/${name}`;
  const files = readdirSync(folder).filter((file) => /(?<!\.test)\.ts$/.test(file));
  const codeOf = (file: string) => readWithoutComments(`${folder}/${file}`).replace(/\s+/g, ' ');
  const hash = cacheKey(...files.sort().map(codeOf));
  hashes.set(name, hash);
  return hash;
}
