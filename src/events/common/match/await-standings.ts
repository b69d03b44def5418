import { Scope } from '../../../core/port';
import { timers } from '../../../engine';
import { requestSucceeded } from '../../../protocol/ports';

/** Seconds without any reply after which the server counts as unreachable. */
const SILENCE_TIMEOUT = 10;

/**
 * Waits for the standings that decide about a prize, while the player sees a waiting screen.
 * Returns null if the server is silent, because no claim would reach it either. On a slow
 * connection, any other reply shows that the server can be reached, and extends the wait.
 */
export async function awaitStandings<T>(standings: Promise<T>): Promise<T | null> {
  const scope = new Scope();
  const silence = new Promise<null>((resolve) => {
    let limit = 0;
    const wait = () => {
      timers.cancel(limit);
      limit = timers.delay(SILENCE_TIMEOUT, () => resolve(null));
    };
    scope.add(requestSucceeded, wait);
    scope.defer(() => timers.cancel(limit));
    wait();
  });
  return Promise.race([standings, silence]).finally(() => scope.dispose());
}
