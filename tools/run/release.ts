import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { standInSettings } from '../../stand-ins/settings';
import { projectFolder } from '../content/paths';
import { packageAndPublishContent } from '../platforms/package-content';
import { pageFolder, type Target } from '../platforms/targets';
import { runPackage } from './command';
import { withLock } from './lock.mjs';

const inProject = (path: string): string => join(projectFolder, path);

export const builtServerFile = inProject('build/server.js');

/** All files and folders that a build can depend on. */
const inputs = [
  'src',
  'server',
  'build/page',
  'tools/page',
  'index.html',
  'vite.config.ts',
  'package.json',
  'package-lock.json',
].map(inProject);

/** One run of Vite. */
interface Step {
  readonly name: string;
  readonly file: string;
  readonly args: readonly string[];
}

const pageStep = (folder: string): Step => ({
  name: 'page',
  file: join(folder, 'index.html'),
  args: ['--outDir', folder],
});

/**
 * Builds the page for browsers and the server, unless both are up to date. Returns false if a build
 * fails.
 */
export function buildRelease(): Promise<boolean> {
  const server = { name: 'server', file: builtServerFile, args: ['--ssr', 'server/main.ts'] };
  const steps = [pageStep(pageFolder('web')), server];
  return build(steps, inProject('build/release.stamp'), { BUILD_TARGET: 'web' });
}

type App = Exclude<Target, 'web'>;

/**
 * Builds another platform's app, together with the content that ships with it. Returns false if the
 * build fails.
 */
export async function buildTarget(target: App, { isForStandIn = false } = {}): Promise<boolean> {
  if (!(await buildScripts(target, { isForStandIn }))) return false;
  packageAndPublishContent(target, pageFolder(target, isForStandIn));
  return true;
}

/**
 * Builds an app's scripts, but not its content. If the app runs in a stand-in, settings in the
 * environment still take precedence over `standInSettings`.
 */
export function buildScripts(target: App, { isForStandIn = false } = {}): Promise<boolean> {
  const folder = pageFolder(target, isForStandIn);
  const env = { ...(isForStandIn && standInSettings), ...process.env, BUILD_TARGET: target };
  return build([pageStep(folder)], `${folder}.stamp`, env);
}

async function build(steps: readonly Step[], stampFile: string, env: NodeJS.ProcessEnv) {
  const isBuilt = () =>
    [stampFile, ...steps.map(({ file }) => file)].every(existsSync) &&
    readFileSync(stampFile, 'utf8') === hashInputs({ ...process.env, ...env });
  // Checks again inside the lock, because another process may have built the files while this one
  // waited.
  return isBuilt() || withLock(async () => isBuilt() || runSteps(steps, stampFile, env));
}

async function runSteps(steps: readonly Step[], stampFile: string, env: NodeJS.ProcessEnv) {
  const stamp = hashInputs({ ...process.env, ...env });
  console.log(`Building the ${steps.map(({ name }) => name).join(' and the ')} …`);
  // The steps run one after the other, because Vite allows only one build of a project at a time.
  for (const { name, args } of steps) {
    const settings = { ...env, NODE_ENV: 'production' };
    const { ok, output } = await runPackage('vite/bin/vite.js', ['build', ...args], settings);
    if (ok) continue;
    console.error(`${output.trim()}\nThe ${name} could not be built.`);
    return false;
  }
  writeFileSync(stampFile, stamp);
  return true;
}

/**
 * Returns a text that changes with the build's settings and input files. It is based on the files'
 * dates and sizes, because reading the files themselves would take longer.
 */
function hashInputs(env: NodeJS.ProcessEnv): string {
  const settings = Object.entries(env).filter(([name]) => name.startsWith('BUILD_'));
  const hash = createHash('md5').update(settings.sort().join());
  const add = (path: string): void => {
    const stats = statSync(path, { throwIfNoEntry: false });
    if (stats?.isDirectory()) for (const name of readdirSync(path)) add(join(path, name));
    else hash.update(`${path}|${stats?.size}|${stats?.mtimeMs}\n`);
  };
  for (const path of inputs) add(path);
  return hash.digest('hex');
}
