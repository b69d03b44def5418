import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { projectFolder, runPackage } from './command';

const inProject = (path: string): string => join(projectFolder, path);

export const builtServer = inProject('build/server.js');

const targets = [
  { name: 'page', file: inProject('dist/index.html'), args: [] },
  { name: 'server', file: builtServer, args: ['--ssr', 'server/main.ts'] },
];

/** All that the two can depend on. */
const inputs = [
  'src',
  'server',
  'build/page',
  'tools/page',
  'index.html',
  'vite.config.ts',
  'package-lock.json',
].map(inProject);

const stampFile = inProject('build/release.stamp');

/** Builds the page and the server unless they are up to date. Returns false when that fails. */
export async function buildRelease(): Promise<boolean> {
  const stamp = stampOfInputs();
  const isBuilt = [stampFile, ...targets.map(({ file }) => file)].every(existsSync);
  if (isBuilt && readFileSync(stampFile, 'utf8') === stamp) return true;
  console.log('Building the page and the server …');
  // One after the other: Vite allows one build of a project at a time.
  for (const { name, args } of targets) {
    const env = { NODE_ENV: 'production' };
    const { ok, output } = await runPackage('vite/bin/vite.js', ['build', ...args], env);
    if (ok) continue;
    console.error(`${output.trim()}\nThe ${name} could not be built.`);
    return false;
  }
  writeFileSync(stampFile, stamp);
  return true;
}

/** The build's settings, and the dates and sizes of its files, which are quick to read. */
function stampOfInputs(): string {
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('BUILD_'));
  const hash = createHash('md5').update(settings.sort().join());
  const add = (path: string): void => {
    const stats = statSync(path, { throwIfNoEntry: false });
    if (stats?.isDirectory()) for (const name of readdirSync(path)) add(join(path, name));
    else hash.update(`${path}|${stats?.size}|${stats?.mtimeMs}\n`);
  };
  for (const path of inputs) add(path);
  return hash.digest('hex');
}
