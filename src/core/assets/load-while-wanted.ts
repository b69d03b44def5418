import { retryPause } from '../../engine';
import { Logger } from '../logger';

/** Seconds until the first retry; each further one takes half as long again, up to the longest. */
const RETRY = { first: 3, longest: 30 } as const;

/** Loads again until it works. Settles with null as soon as nobody wants the result any more. */
export async function loadWhileWanted<T>(
  what: string,
  load: () => Promise<T>,
  isWanted: () => boolean,
): Promise<T | null> {
  for (let pause: number = RETRY.first; isWanted(); pause = Math.min(pause * 1.5, RETRY.longest)) {
    try {
      const result = await load();
      return isWanted() ? result : null;
    } catch (error) {
      Logger.warn(`${what} is still missing: ${error}`);
      await retryPause(pause);
    }
  }
  return null;
}
