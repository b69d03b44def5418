import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { appFolder, cacheFolder, pageFolder, projectFolder, serverFolder } from './paths';
import { readBuildSettings } from './settings';

/** All that the result can depend on. The game's code is among it for its component classes. */
export const inputFolders = ['content', 'tools/content', 'src', 'proto'].map(
  (folder) => `${projectFolder}/${folder}`,
);
/** Its words need a font of their own. */
const page = `${projectFolder}/index.html`;

const memory = `${cacheFolder}/inputs.txt`;

/** As it was when it was last looked at: what is saved while a build runs is built next time. */
let seen = '';

/** Whether anything was touched since the last build that found no fault. */
export function haveInputsChanged(): boolean {
  seen = hashInputs();
  return !isContentBuilt() || !existsSync(memory) || readFileSync(memory, 'utf8') !== seen;
}

/** Perhaps from older inputs. */
export const isContentBuilt = (): boolean =>
  [`${appFolder}/bundle_build.txt`, serverFolder, pageFolder].every((path) => existsSync(path));

export function rememberInputs(): void {
  mkdirSync(cacheFolder, { recursive: true });
  writeFileSync(memory, seen);
}

/** Dates and sizes of all files, which are read much faster than the files themselves. */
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
