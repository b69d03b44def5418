import { spawn } from 'node:child_process';
import { statSync } from 'node:fs';
import { chown, stat } from 'node:fs/promises';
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

/** Only root can, and only root needs to. */
export async function giveTo({ uid, gid }: Owner, path: string): Promise<void> {
  if (isRoot()) await chown(path, uid, gid);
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
  if (!isRoot() || uid === 0) return work(folder);
  // Where only root may open the folders above, the way leads through the place in which another process works.
  const guide = spawn('cat', { cwd: folder, uid, gid, stdio: ['pipe', 'ignore', 'ignore'] });
  guide.on('error', () => {});
  process.setgroups?.([gid]);
  process.setegid?.(gid);
  process.seteuid?.(uid);
  try {
    const reached = [folder, `/proc/${guide.pid}/cwd`].find(canReach);
    if (!reached) throw new SetupError(`The user of the server can't open ${folder}.`);
    await work(reached);
  } finally {
    actAsSelf();
    guide.kill();
  }
}

/** Unlike others in Node, this call asks for the user who acts. */
function canReach(path: string): boolean {
  try {
    return statSync(path).isDirectory();
  } catch {
    return false;
  }
}

/** Ends what `asOwnerOf` began, also in the middle of it. */
export function actAsSelf(): void {
  if (!isRoot()) return;
  process.seteuid?.(0);
  process.setegid?.(process.getgid?.() ?? 0);
}
