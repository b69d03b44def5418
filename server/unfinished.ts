import { existsSync, renameSync, rmdirSync, rmSync } from 'node:fs';
import { lstat, mkdir, readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { actAs, asOwnerOf, canReach, giveTo, type Owner, ownerOf, ROOT } from './owner';
import { SetupError } from './setup-error';
import { FolderLock, requireRoom } from './store/folder-lock';

/** Of a backup, in the order in which they come to their place: once the players are there, it is whole. */
const parts = ['secret', 'players'] as const;
const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const;

/**
 * Lets `make` put the parts of a backup into a folder of their own, and then moves them to `target`. Nothing
 * stays of one that fails or is broken off: it must not look like a backup, and players can't be saved on a
 * disk that it has filled.
 */
export async function makeWhole(
  target: string,
  owner: Owner,
  make: (folder: string) => Promise<void>,
): Promise<void> {
  const isNew = (await mkdir(target, { recursive: true })) !== undefined;
  if ((await readdir(target)).length === 0) await giveTo(owner, target);
  const worker = await workerIn(target, owner);
  const folder = join(target, 'players.unfinished');
  let lock: FolderLock | undefined;

  const clear = () => {
    actAs(worker);
    for (const part of parts) remove(join(folder, part));
  };
  const leave = () => {
    if (lock) remove(folder);
    else removeEmpty(folder);
    actAs(ROOT);
    if (isNew) removeEmpty(target);
  };
  const breakOff = (signal: NodeJS.Signals) => {
    if (lock) clear();
    leave();
    process.kill(process.pid, signal);
  };
  for (const signal of signals) process.once(signal, breakOff);
  try {
    lock = await enter(folder, owner);
    // One that was killed couldn't do it.
    clear();
    const taken = parts.findLast((part) => existsSync(join(target, part)));
    if (taken) throw new SetupError(`${join(target, taken)} is there already. Name a new folder.`);
    await asOwnerOf(folder, make);
    for (const part of parts.filter((one) => existsSync(join(folder, one)))) {
      renameSync(join(folder, part), join(target, part));
    }
  } finally {
    if (lock) clear();
    await lock?.release();
    leave();
    for (const signal of signals) process.off(signal, breakOff);
  }
}

/**
 * Where the server's user can write, root works as that user: it must not follow what somebody else may have
 * put there.
 */
async function workerIn(target: string, owner: Owner): Promise<Owner> {
  const { uid } = await ownerOf(target);
  actAs(owner);
  const worker = uid === owner.uid && canReach(target) ? owner : ROOT;
  actAs(worker);
  return worker;
}

/** Fails while another backup is at work in the folder. */
async function enter(folder: string, owner: Owner): Promise<FolderLock> {
  await mkdir(folder, { recursive: true, mode: 0o700 });
  if (!(await lstat(folder)).isDirectory()) throw new SetupError(`${folder} is a link. Remove it.`);
  // Earlier versions left their copy here.
  remove(join(folder, 'data.mdb'));
  if (!existsSync(join(folder, 'server.lock'))) await requireRoom(folder);
  await giveTo(owner, folder);
  return FolderLock.take(folder, `Another backup is on its way to ${folder}.`);
}

const remove = (path: string): void => rmSync(path, { recursive: true, force: true });

function removeEmpty(folder: string): void {
  try {
    rmdirSync(folder);
  } catch {
    // It isn't there, or something is in it.
  }
}
