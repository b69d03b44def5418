import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { createConnection, createServer, type Server } from 'node:net';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';

const DONE = 'done';

/** Only the folder's owner reaches it. Windows keeps such names apart from files. */
const addressIn = (folder: string): string =>
  process.platform === 'win32'
    ? `\\\\.\\pipe\\${folder.replace(/\W/g, '-')}`
    : join(folder, 'copy.sock');

/**
 * Lets other processes order a copy of the database in `folder`: LMDB may lose the newest commit when
 * they open it themselves while it is written to.
 */
export function takeCopyOrders(folder: string, copyTo: (target: string) => Promise<void>): Server {
  const address = addressIn(folder);
  // A server that was killed has left it there.
  if (process.platform !== 'win32') rmSync(address, { force: true });
  return createServer((socket) => {
    // Who has asked may be gone by then.
    socket.on('error', () => {});
    socket.once('data', (target) => {
      copyTo(String(target)).then(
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
export async function orderCopy(folder: string, target: string): Promise<boolean> {
  const socket = createConnection(addressIn(folder));
  try {
    await once(socket, 'connect');
  } catch {
    return false;
  }
  socket.write(target);
  const answer = await text(socket);
  if (answer !== DONE) throw new Error(answer || 'The server has ended.');
  return true;
}
