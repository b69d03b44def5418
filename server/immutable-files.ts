import { readdir, readFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import type { BundleIndex } from '../src/engine/assets/format';

/** Files that never change. Players load them once and for all, so they must be whole. */
export interface ImmutableFiles {
  readonly paths: RegExp;
  /** Resolves with the md5 that a file must have, or its beginning; undefined while nothing tells it. */
  expectedDigest(file: string): Promise<string | undefined>;
}

/** Bundles lie in folders, and bundle lists in files, that are named by their content. */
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

/** The build writes lists of its scripts and their digests beside them, as `md5sum` does. */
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
