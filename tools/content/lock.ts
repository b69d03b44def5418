import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setTimeout } from 'node:timers/promises';
import { cacheFolder } from './paths';

const lock = `${cacheFolder}/running`;

/** Lets one build write at a time; `npm start` and `npm test` may well run side by side. */
export async function withLock<T>(work: () => Promise<T>): Promise<T> {
  mkdirSync(cacheFolder, { recursive: true });
  for (let tries = 1; !take(); tries++) {
    if (tries === 10) console.log('Another build of the content is running. This one waits …');
    await setTimeout(100);
  }
  try {
    return await work();
  } finally {
    rmSync(lock, { force: true });
  }
}

function take(): boolean {
  try {
    writeFileSync(lock, String(process.pid), { flag: 'wx' });
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
    if (!isRunning(readOwner())) rmSync(lock, { force: true });
    return false;
  }
}

function readOwner(): number {
  try {
    return Number(readFileSync(lock, 'utf8'));
  } catch {
    return 0;
  }
}

/** A build that was killed leaves its lock behind. */
function isRunning(pid: number): boolean {
  // The owner has made the file and not yet written its number.
  if (pid === 0) return true;
  try {
    process.kill(pid, 0);
    return true;
  } catch {
    return false;
  }
}
