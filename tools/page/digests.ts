import { createHash } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const md5 = (body: string | Buffer): string => createHash('md5').update(body).digest('hex');

/**
 * Writes a list with the digests of a build's files next to them, so that the server knows which
 * files have arrived completely. `md5sum -c` can read the list, too. Returns the list's file name,
 * which no other build uses.
 */
export function writeDigestFile(folder: string, names: readonly string[]): string {
  const lines = names.map((name) => `${md5(readFileSync(join(folder, name)))}  ${name}\n`);
  const list = lines.sort().join('');
  const name = `${md5(list).slice(0, 8)}.md5`;
  writeFileSync(join(folder, name), list);
  return name;
}
