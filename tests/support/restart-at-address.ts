import { setTimeout as sleep } from 'node:timers/promises';

/**
 * Number of tries to start the server, at ten per second. They fail while the port is in use,
 * usually by another test, which will soon free it.
 */
const MAX_TRIES = 600;

/**
 * Starts a server at an address where one ran before. Retries while another program uses that port.
 */
export async function restartAtAddress<Server>(
  address: string,
  start: (port: number) => Promise<Server>,
): Promise<Server> {
  const port = Number(new URL(address).port);
  for (let tries = 1; ; tries++) {
    try {
      return await start(port);
    } catch (error) {
      const { code } = ((error as Error).cause ?? {}) as NodeJS.ErrnoException;
      if (code !== 'EADDRINUSE' || tries === MAX_TRIES) throw error;
      await sleep(100);
    }
  }
}
