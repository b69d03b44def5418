import { replyStatus, waitBeforeRetry } from '../../engine';
import { Logger } from '../logger';
import { isMissingOnServer, newerGame } from './newer-game';

/**
 * Seconds until the first retry; each further one takes half as long again, up to the longest. What came and was
 * damaged costs its whole download each time.
 */
const RETRY = { first: 3, longest: 30, longestOfDamaged: 600 } as const;

/** Loads again until it works. Settles with null as soon as nobody wants the result any more. */
export async function loadWhileWanted<T>(
  what: string,
  load: () => Promise<T>,
  isWanted: () => boolean,
): Promise<T | null> {
  let pause: number = RETRY.first;
  while (isWanted()) {
    try {
      const result = await load();
      return isWanted() ? result : null;
    } catch (error) {
      Logger.warn(`${what} is still missing: ${error}`);
      if (isMissingOnServer(error)) void newerGame.offer();
      await waitBeforeRetry(pause);
      const longest = replyStatus(error) === 200 ? RETRY.longestOfDamaged : RETRY.longest;
      pause = Math.min(pause * 1.5, longest);
    }
  }
  return null;
}
