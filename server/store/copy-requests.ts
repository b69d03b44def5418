import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { createConnection, createServer, type Server } from 'node:net';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';

const DONE = 'done';

/**
 * Returns the address of the socket for copy requests. Only the owner of the folder can reach it.
 * On Windows, such sockets aren't files and need a name of their own.
 */
const socketAddress = (folder: string): string =>
  process.platform === 'win32'
    ? `\\\\.\\pipe\\${folder.replace(/\W/g, '-')}`
    : join(folder, 'copy.sock');

/**
 * Copies the database to `target` after all earlier copies are done. Copies nothing if
 * `isStillWanted` returns false by then.
 */
type Copy = (target: string, isStillWanted: () => boolean) => Promise<void>;

/**
 * Lets other processes request a copy of the database in `folder`. If they opened the database
 * themselves while the server writes to it, LMDB could lose the newest commit.
 */
export function listenForCopyRequests(folder: string, copyTo: Copy): Server {
  const address = socketAddress(folder);
  // A server that was killed leaves its socket behind.
  if (process.platform !== 'win32') rmSync(address, { force: true });
  return createServer((socket) => {
    // The reply can't be sent if the process that requested the copy has ended.
    socket.on('error', () => {});
    socket.once('data', (target) => {
      copyTo(String(target), () => socket.readyState === 'open').then(
        () => socket.end(DONE),
        (error: Error) => socket.end(error.message),
      );
    });
  })
    .once('error', ({ message }) =>
      console.warn(`No backups can be made while this server is running: ${message}`),
    )
    .listen(address)
    .unref();
}

/**
 * Asks the process that has the database open for a copy of it. Returns false if there is no such
 * process.
 */
export async function copyThroughServerIfRunning(folder: string, target: string): Promise<boolean> {
  const socket = createConnection(socketAddress(folder));
  try {
    await once(socket, 'connect');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EACCES') return false;
    throw new Error(`the server that uses ${folder} runs as a user who doesn't own that folder.`);
  }
  socket.write(target);
  const answer = await text(socket);
  if (answer !== DONE)
    throw new Error(answer || 'the server stopped before the copy was complete.');
  return true;
}
