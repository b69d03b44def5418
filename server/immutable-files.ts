import { readdir, readFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import type { BundleIndex } from '../src/engine/assets/format';

/**
 * A kind of files that never change. Clients cache them forever, so an incomplete file must not be
 * sent.
 */
export interface ImmutableFiles {
  readonly paths: RegExp;
  /**
   * Resolves with the md5 hash that the file must have, or with the start of that hash. Undefined
   * as long as no list contains the file.
   */
  expectedDigest(file: string): Promise<string | undefined>;
}

/**
 * Files of the game's content. The name of a bundle's folder contains a hash of the bundle's index,
 * and the name of a bundle list contains a hash of the list.
 */
export const contentFiles: ImmutableFiles = {
  paths: /\/[^/]+_[0-9a-f]{5}\/[^/]+$|_[0-9a-f]{32}\.txt$/,

  async expectedDigest(file) {
    const folder = dirname(file);
    const [, list] = /_([0-9a-f]{32})\.txt$/.exec(file) ?? [];
    if (list) return list;
    const name = basename(file);
    if (name === 'index.json') return folder.slice(folder.lastIndexOf('_') + 1);
    const { assets }: BundleIndex = JSON.parse(await readFile(join(folder, 'index.json'), 'utf8'));
    return assets.flatMap(({ files = [] }) => files).find((one) => one.name === name)?.md5;
  },
};

/**
 * The page's scripts. The build writes .md5 files next to them, which list their hashes in the
 * format of `md5sum`.
 */
export const scriptFiles: ImmutableFiles = {
  paths: /^\/assets\//,

  async expectedDigest(file) {
    const folder = dirname(file);
    const lists = (await readdir(folder)).filter((name) => name.endsWith('.md5'));
    for (const list of lists) {
      const lines = (await readFile(join(folder, list), 'utf8')).split('\n');
      const line = lines.find((one) => one.endsWith(`  ${basename(file)}`));
      if (line) return line.split(' ', 1)[0];
    }
    return undefined;
  },
};
