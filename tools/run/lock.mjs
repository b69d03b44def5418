// Runs before any package is installed. So it is plain JavaScript, and imports only modules of
// Node.js.
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';

const lock = fileURLToPath(new URL('../../build/cache/running', import.meta.url));

/**
 * Runs `work` while no other process of the project installs or builds anything: `npm start` and
 * `npm test` may be started at the same time. Don't call it within `work`, because it would wait
 * for itself.
 */
export async function withLock(work) {
  mkdirSync(dirname(lock), { recursive: true });
  for (let tries = 1; !tryToLock(); tries++) {
    if (tries === 10) console.log('Waiting for another process that installs or builds the game …');
    await setTimeout(100);
  }
  try {
    return await work();
  } finally {
    rmSync(lock, { force: true });
  }
}

function tryToLock() {
  try {
    writeFileSync(lock, String(process.pid), { flag: 'wx' });
    return true;
  } catch (error) {
    if (error.code !== 'EEXIST') throw error;
    if (!isRunning(readOwner())) rmSync(lock, { force: true });
    return false;
  }
}

function readOwner() {
  try {
    return Number(readFileSync(lock, 'utf8'));
  } catch {
    return 0;
  }
}

/** Whether the owner of the lock still runs. A process that was killed leaves its lock behind. */
function isRunning(pid) {
  // The owner has created the file, but hasn't written its process id yet.
  if (pid === 0) return true;
  try {
    process.kill(pid, 0);
    return true;
  } catch (error) {
    // The process is running, but belongs to another user.
    return error.code === 'EPERM';
  }
}
