import { replyStatus, waitBeforeRetry } from '../../engine';
import { Logger } from '../logger';
import { isMissingOnServer, newerGame } from './newer-game';

/**
 * Pauses before a failed load is repeated, in seconds. Each pause is 1.5 times as long as the
 * previous one, up to `longest`. For damaged files, the pauses can grow up to `longestOfDamaged`,
 * because each attempt downloads the whole file again.
 */
const RETRY = { first: 3, longest: 30, longestOfDamaged: 600 } as const;

/** Repeats a load until it succeeds. Resolves with null if nobody wants the result any more. */
export async function retryLoadWhileWanted<T>(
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
      Logger.warn(`${what} couldn't be loaded, and is tried again: ${error}`);
      if (isMissingOnServer(error)) void newerGame.offer();
      await waitBeforeRetry(pause);
      const longest = replyStatus(error) === 200 ? RETRY.longestOfDamaged : RETRY.longest;
      pause = Math.min(pause * 1.5, longest);
    }
  }
  return null;
}
