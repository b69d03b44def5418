import { spawn } from 'node:child_process';
import { statSync } from 'node:fs';
import { lchown, stat } from 'node:fs/promises';
import { SetupError } from './setup-error';

/** The user whose server runs there, as the system numbers it. */
export interface Owner {
  readonly uid: number;
  readonly gid: number;
}

export async function ownerOf(path: string): Promise<Owner> {
  const { uid, gid } = await stat(path);
  return { uid, gid };
}

const isRoot = (): boolean => process.getuid?.() === 0;

export const ROOT: Owner = { uid: 0, gid: 0 };

/** From now on this process has only that user's rights, until it takes others. Only root can, and needs to. */
export function actAs({ uid, gid }: Owner): void {
  if (!isRoot()) return;
  process.seteuid?.(0);
  process.setgroups?.([gid]);
  process.setegid?.(gid);
  process.seteuid?.(uid);
}

/** Never what a link leads to, which others may have put there. */
export async function giveTo({ uid, gid }: Owner, path: string): Promise<void> {
  if (isRoot()) await lchown(path, uid, gid);
}

/**
 * Lets root work in a folder as its owner, whose server writes there, too, and is to open what was made.
 * `work` gets the path by which both of them reach it.
 */
export async function asOwnerOf(
  folder: string,
  work: (folder: string) => Promise<void>,
): Promise<void> {
  const { uid, gid } = await ownerOf(folder);
  if (process.geteuid?.() !== 0 || uid === 0) return work(folder);
  // Where only root may open the folders above, the way leads through the place in which another process works.
  const guide = spawn('cat', { cwd: folder, uid, gid, stdio: ['pipe', 'ignore', 'ignore'] });
  guide.on('error', () => {});
  actAs({ uid, gid });
  try {
    const reached = [folder, `/proc/${guide.pid}/cwd`].find(canReach);
    if (!reached) throw new SetupError(`The user of the server can't open ${folder}.`);
    await work(reached);
  } finally {
    actAs(ROOT);
    guide.kill();
  }
}

/** Unlike others in Node, this call asks for the user who acts. */
export function canReach(path: string): boolean {
  try {
    return statSync(path).isDirectory();
  } catch {
    return false;
  }
}
