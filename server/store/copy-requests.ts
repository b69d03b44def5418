import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { createConnection, createServer, type Server } from 'node:net';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';

const DONE = 'done';

/** Only the folder's owner reaches it. Windows keeps such names apart from files. */
const socketAddress = (folder: string): string =>
  process.platform === 'win32'
    ? `\\\\.\\pipe\\${folder.replace(/\W/g, '-')}`
    : join(folder, 'copy.sock');

/** Copies the database to `target`, unless `isWanted` returns false when the copy's turn comes. */
type Copy = (target: string, isWanted: () => boolean) => Promise<void>;

/**
 * Lets other processes order a copy of the database in `folder`: LMDB may lose the newest commit when
 * they open it themselves while it is written to.
 */
export function listenForCopyRequests(folder: string, copyTo: Copy): Server {
  const address = socketAddress(folder);
  // A server that was killed has left it there.
  if (process.platform !== 'win32') rmSync(address, { force: true });
  return createServer((socket) => {
    // The answer can't be sent if the process that ordered the copy has ended.
    socket.on('error', () => {});
    socket.once('data', (target) => {
      copyTo(String(target), () => socket.readyState === 'open').then(
        () => socket.end(DONE),
        (error: Error) => socket.end(error.message),
      );
    });
  })
    .once('error', ({ message }) =>
      console.warn(`Backups have to wait for the server's end: ${message}`),
    )
    .listen(address)
    .unref();
}

/** Returns false when no process has the database open. */
export async function requestCopy(folder: string, target: string): Promise<boolean> {
  const socket = createConnection(socketAddress(folder));
  try {
    await once(socket, 'connect');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EACCES') return false;
    throw new Error(`the server that uses ${folder} runs as a user who doesn't own that folder.`);
  }
  socket.write(target);
  const answer = await text(socket);
  if (answer !== DONE) throw new Error(answer || 'The server has ended.');
  return true;
}
