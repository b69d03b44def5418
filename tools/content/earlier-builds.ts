import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/**
 * Number of builds whose files are kept, including the latest. A page that stays open for longer
 * has to be reloaded.
 */
const RETAINED_BUILDS = 20;

/**
 * Name of the file that lists the files of each kept build, newest first. It is in the same folder
 * as the builds, so that it moves with them.
 */
const HISTORY = '.builds.json';

/**
 * Removes the files that belong to none of the latest builds. Pages that are still open load the
 * files of the build with which they started, so these files can't be removed at once.
 */
export function recordBuildAndPruneOld(folder: string, buildFiles: readonly string[]): void {
  mkdirSync(folder, { recursive: true });
  const present = readdirSync(folder).filter((name) => name !== HISTORY);
  const names = buildFiles.toSorted();
  const earlier = (readHistory(folder) ?? [present]).filter((one) => one.join() !== names.join());
  const builds = [names, ...earlier].slice(0, RETAINED_BUILDS);
  writeFileSync(join(folder, HISTORY), JSON.stringify(builds));
  const retained = new Set(builds.flat());
  for (const name of present) {
    if (!retained.has(name)) rmSync(join(folder, name), { recursive: true, force: true });
  }
}

function readHistory(folder: string): string[][] | null {
  const file = join(folder, HISTORY);
  try {
    return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : null;
  } catch {
    return null;
  }
}
