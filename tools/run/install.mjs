// Runs before anything is installed: plain JavaScript and Node's own modules only.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { withLock } from './lock.mjs';

const project = fileURLToPath(new URL('../..', import.meta.url));

/** Installs the packages that package-lock.json lists, unless all are there: then no network is needed. */
export async function installMissing() {
  const [major = 0, minor = 0] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    stop(`The game needs Node.js 20.19 or newer; this is ${process.versions.node}.`);
  }
  if (findMissing().length > 0) await withLock(async () => install(findMissing()));
}

function install(missing) {
  // Another process may have installed them while this one waited for the lock.
  if (missing.length === 0) return;
  console.log(`Installing ${missing.length} packages from the npm registry …`);
  // The packages bring their binaries along, so none has to run a script of its own. Those for development
  // come whatever NODE_ENV says.
  const options = '--include=dev --no-save --ignore-scripts --no-audit --no-fund --loglevel=error';
  const { status } = spawnSync('npm', ['install', ...options.split(' ')], {
    cwd: project,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (status !== 0) stop('The packages could not be installed. Is the npm registry in reach?');
}

function findMissing() {
  const wanted = readPackages('package-lock.json');
  const installed = readPackages('node_modules/.package-lock.json');
  return Object.keys(wanted).filter(
    (path) =>
      path !== '' &&
      // Optional ones are mostly binaries for other systems.
      !wanted[path].optional &&
      wanted[path].version !== installed[path]?.version,
  );
}

function readPackages(lockFile) {
  const path = `${project}/${lockFile}`;
  return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')).packages : {};
}

function stop(message) {
  console.error(message);
  process.exit(1);
}
