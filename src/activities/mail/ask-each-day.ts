import type { Scope } from '../../core/port';
import { timers } from '../../engine';
import { playerHooks } from '../../player/ports';

/** Seconds until the server is asked again when no reply came. */
const RETRY = 60;

/**
 * For lists that come with the login: whoever never closes the game gets them, too. `refresh` returns
 * whether the server has replied: a phone that has just woken is offline for a while.
 */
export function askEachDay(scope: Scope, refresh: () => Promise<boolean>): void {
  let isAsking = false;
  scope.add(playerHooks.dayBegan, async () => {
    if (isAsking) return;
    isAsking = true;
    while (!(await refresh())) await timers.sleep(RETRY);
    isAsking = false;
  });
}
