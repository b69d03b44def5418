import type { Scope } from '../core/port';
import { timers } from '../engine';
import { playerHooks } from '../player/ports';

/** Seconds until the server is asked again when no reply came. */
const RETRY_DELAY = 60;

/**
 * Returns what asks until the server has replied, which `refresh` tells: a phone that has just woken is
 * offline for a while.
 */
export function retryUntilReplied(refresh: () => Promise<boolean>): () => Promise<void> {
  let isAsking = false;
  return async () => {
    if (isAsking) return;
    isAsking = true;
    try {
      while (!(await refresh())) await timers.sleep(RETRY_DELAY);
    } finally {
      isAsking = false;
    }
  };
}

/** For lists that come with the login: whoever never closes the game gets them, too. */
export function askEachDay(scope: Scope, refresh: () => Promise<boolean>): void {
  scope.add(playerHooks.dayBegan, retryUntilReplied(refresh));
}
