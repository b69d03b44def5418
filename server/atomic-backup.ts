import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  renameSync,
  rmdirSync,
  rmSync,
} from 'node:fs';
import { dirname, join } from 'node:path';
import { SetupError } from './setup-error';
import { FolderLock, requireDiskSpace } from './store/folder-lock';
import { UNFINISHED_BACKUP } from './store/open-database';

/**
 * Contents of a backup. The players are moved last, because their presence marks a backup as
 * complete.
 */
const parts = ['secret', 'players'] as const;
const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const;

/**
 * Lets `make` write the parts of a backup into a new subfolder of `target`, and moves them to
 * `target` when all are complete. After a failure or a signal nothing is left, because an
 * incomplete copy could be mistaken for a backup, and could fill the disk on which the server saves
 * its players.
 */
export async function writeBackupAtomically(
  target: string,
  make: (folder: string) => Promise<void>,
): Promise<void> {
  const firstNewFolder = mkdirSync(target, { recursive: true });
  let folder: string | undefined;
  let lock: FolderLock | undefined;

  const cleanUp = () => {
    if (folder) remove(folder);
    if (!firstNewFolder) return;
    for (let path = target; path.length >= firstNewFolder.length; path = dirname(path)) {
      removeIfEmpty(path);
    }
  };
  const abort = (signal: NodeJS.Signals) => {
    cleanUp();
    process.kill(process.pid, signal);
  };
  for (const signal of signals) process.once(signal, abort);
  try {
    requireNoBackup(target);
    await removeKilledAttempts(target);
    folder = mkdtempSync(join(target, `${UNFINISHED_BACKUP}-`));
    await requireDiskSpace(folder);
    lock = await FolderLock.take(folder);
    await make(folder);
    // Another backup into the same folder may have finished in the meantime.
    requireNoBackup(target);
    for (const part of parts) {
      if (existsSync(join(folder, part))) renameSync(join(folder, part), join(target, part));
    }
  } finally {
    await lock?.release();
    cleanUp();
    for (const signal of signals) process.off(signal, abort);
  }
}

function requireNoBackup(target: string): void {
  const existing = parts.map((part) => join(target, part)).find(existsSync);
  if (existing) throw new SetupError(`${existing} already exists. Name a new folder.`);
}

/**
 * Removes the subfolders that killed attempts have left behind. A running attempt still holds the
 * lock of its subfolder, because the system frees a lock only when the process ends.
 */
async function removeKilledAttempts(target: string): Promise<void> {
  for (const name of readdirSync(target)) {
    if (!name.startsWith(UNFINISHED_BACKUP)) continue;
    const folder = join(target, name);
    if (!(await FolderLock.isTaken(folder))) remove(folder);
  }
}

/**
 * Removes a folder. The first attempts may fail, because the server may still be writing its copy
 * into the folder.
 */
const remove = (folder: string): void =>
  rmSync(folder, { recursive: true, force: true, maxRetries: 3 });

function removeIfEmpty(folder: string): void {
  try {
    rmdirSync(folder);
  } catch {
    // The folder isn't empty and has to stay, or another attempt has already removed it.
  }
}
