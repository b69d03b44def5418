import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { appFolder, cacheFolder, pageFolder, projectFolder, serverFolder } from './paths';
import { readBuildSettings } from './settings';

/**
 * Folders on which the built content depends. The game's code is one of them, because the build
 * checks prefabs against its component classes.
 */
export const inputFolders = ['content', 'tools/content', 'src', 'proto'].map(
  (folder) => `${projectFolder}/${folder}`,
);
/**
 * The start page. It also counts as an input, because the build makes a small font for its texts.
 */
const page = `${projectFolder}/index.html`;

const memory = `${cacheFolder}/inputs.txt`;

/**
 * Hash of the inputs when `isBuildNeeded` last read them. Files that are saved during a build
 * are therefore built the next time.
 */
let seen = '';

/**
 * Returns whether the content has to be built: it is missing, or an input has changed since the
 * last build without faults.
 */
export function isBuildNeeded(): boolean {
  seen = hashInputs();
  return !isContentBuilt() || !existsSync(memory) || readFileSync(memory, 'utf8') !== seen;
}

/** Whether built content exists. It may be out of date. */
export const isContentBuilt = (): boolean =>
  [`${appFolder}/bundle_build.txt`, serverFolder, pageFolder].every((path) => existsSync(path));

export function rememberInputs(): void {
  mkdirSync(cacheFolder, { recursive: true });
  writeFileSync(memory, seen);
}

/**
 * Hashes the dates and sizes of all input files, because reading the files themselves takes much
 * longer.
 */
function hashInputs(): string {
  const hash = createHash('md5').update(JSON.stringify(readBuildSettings()));
  const add = (path: string): void => {
    const { size, mtimeMs } = statSync(path);
    hash.update(`${path}|${size}|${mtimeMs}\n`);
  };
  const walk = (folder: string): void => {
    for (const entry of readdirSync(folder, { withFileTypes: true })) {
      const path = `${folder}/${entry.name}`;
      if (entry.isDirectory()) walk(path);
      else add(path);
    }
  };
  add(page);
  for (const folder of inputFolders) if (existsSync(folder)) walk(folder);
  return hash.digest('hex');
}
