import { setTimeout as sleep } from 'node:timers/promises';

/** Of tries, ten in a second. Whoever has got the port is mostly another test. */
const MAX_TRIES = 600;

/** Starts a server where the one of that address was, once nobody else has its port. */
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
