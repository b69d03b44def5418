import type { Scope } from '../core/port';
import { timers } from '../engine';
import { playerHooks } from '../player/ports';

/** Seconds until the next attempt if the server didn't reply. */
const RETRY_DELAY = 60;

/**
 * Returns a function that calls `refresh` until it returns true, which means that the server has
 * replied. One attempt isn't enough, because a phone that has just woken up is offline for a while.
 */
export function createRetryingRefresh(refresh: () => Promise<boolean>): () => Promise<void> {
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

/**
 * Refreshes a list at the start of each day, for players who never close the game. All others get
 * such lists at the login.
 */
export function refreshOnNewDay(scope: Scope, refresh: () => Promise<boolean>): void {
  scope.add(playerHooks.dayBegan, createRetryingRefresh(refresh));
}
