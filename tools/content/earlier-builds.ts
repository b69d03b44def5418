import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** A page that stays open through more builds than this has to be loaded anew. */
const RETAINED_BUILDS = 20;

/** In the folder itself, so that it moves with it: the names of each build, newest first. */
const HISTORY = '.builds.json';

/**
 * Removes from a folder what none of the last builds has named. Pages that are open still load the
 * files of the build that they began with, so those can't go at once.
 */
export function pruneEarlierBuilds(folder: string, current: readonly string[]): void {
  mkdirSync(folder, { recursive: true });
  const present = readdirSync(folder).filter((name) => name !== HISTORY);
  const names = current.toSorted();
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
