/*
 * Times the content build as a separate Node process: once from nothing in a temporary copy of the
 * project, and once in the project itself when its results are up to date.
 */
import { cp, mkdtemp, rm, symlink } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, relative } from 'node:path';
import { projectFolder } from '../content/paths';
import { run } from '../run/command';
import type { Measured, Measurements } from './measure';

async function build(folder: string): Promise<number> {
  const start = performance.now();
  const script = join(folder, 'tools/content/build.ts');
  const { ok, output } = await run(process.execPath, ['--import', 'tsx', script]);
  if (!ok) throw new Error(`The content could not be built.\n${output}`);
  return (performance.now() - start) / 1000;
}

const notCopied = new Set(['node_modules', 'build', 'dist', 'data', '.git']);

/** Builds the content in a copy of the project without any results of earlier builds. */
async function buildAll(): Promise<number> {
  const folder = await mkdtemp(join(tmpdir(), 'first-build-'));
  try {
    // Paths are compared relative to the project, so only entries at its top are skipped: data is
    // left out, but tools/data would be copied.
    const filter = (path: string): boolean => !notCopied.has(relative(projectFolder, path));
    await cp(projectFolder, folder, { recursive: true, filter });
    await symlink(join(projectFolder, 'node_modules'), join(folder, 'node_modules'));
    return await build(folder);
  } finally {
    await rm(folder, { recursive: true, force: true });
  }
}

const seconds = (value: number, goal: number): Measured => ({ value, unit: 's', goal });

export const measurements: Measurements = {
  'the first build of all content': async () => seconds(await buildAll(), 60),
  'a build when nothing has changed': async () => {
    // This build isn't timed. It brings the results up to date, so that the next one finds nothing
    // changed.
    await build(projectFolder);
    return seconds(await build(projectFolder), 1);
  },
};
