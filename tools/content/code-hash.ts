import { readdirSync, readFileSync } from 'node:fs';
import { parseSync } from 'vite';
import { keyOf } from './cache';
import { projectFolder } from './paths';

const hashes = new Map<string, string>();

/**
 * Hash of the code in a folder of tools/content/, without comments. It belongs into the key of all that
 * this code makes, so that new code makes it again.
 */
export function codeHash(name: string): string {
  const known = hashes.get(name);
  if (known) return known;
  const folder = `${projectFolder}/tools/content/${name}`;
  const files = readdirSync(folder).filter((file) => /(?<!\.test)\.ts$/.test(file));
  const hash = keyOf(...files.sort().map((file) => withoutComments(`${folder}/${file}`)));
  hashes.set(name, hash);
  return hash;
}

function withoutComments(file: string): string {
  const text = readFileSync(file, 'utf8');
  const { comments } = parseSync(file, text);
  return comments
    .reduceRight((code, { start, end }) => code.slice(0, start) + code.slice(end), text)
    .replace(/\s+/g, ' ');
}
