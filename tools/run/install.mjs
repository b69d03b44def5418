// Runs before any package is installed. So it is plain JavaScript, and imports only modules of
// Node.js.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { withLock } from './lock.mjs';

const project = fileURLToPath(new URL('../..', import.meta.url));

/**
 * Installs the packages that package-lock.json lists. If all of them are installed already, it
 * needs no network.
 */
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
  // Packages with native code contain their binaries, so no package has to run a script of its own.
  // `--include=dev` installs the development packages even if NODE_ENV is "production".
  const options = '--include=dev --no-save --ignore-scripts --no-audit --no-fund --loglevel=error';
  const { status } = spawnSync('npm', ['install', ...options.split(' ')], {
    cwd: project,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (status !== 0)
    stop(
      'The packages could not be installed. Check that this machine can reach the npm registry.',
    );
}

function findMissing() {
  const wanted = readPackages('package-lock.json');
  const installed = readPackages('node_modules/.package-lock.json');
  return Object.keys(wanted).filter(
    (path) =>
      path !== '' &&
      // Most optional packages are binaries for other systems.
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
