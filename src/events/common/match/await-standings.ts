import { Scope } from '../../../core/port';
import { timers } from '../../../engine';
import { serverReached } from '../../../protocol/ports';

/** Seconds without any reply after which the server counts as silent. */
const SILENCE_TIMEOUT = 10;

/**
 * For a player who is kept waiting for the standings that decide about a prize. Null when the server is
 * silent: then no claim would reach it either. On a slow line the replies before them show that they come.
 */
export async function awaitStandings<T>(standings: Promise<T>): Promise<T | null> {
  const scope = new Scope();
  const silence = new Promise<null>((resolve) => {
    let limit = 0;
    const wait = () => {
      timers.cancel(limit);
      limit = timers.delay(SILENCE_TIMEOUT, () => resolve(null));
    };
    scope.add(serverReached, wait);
    scope.defer(() => timers.cancel(limit));
    wait();
  });
  return Promise.race([standings, silence]).finally(() => scope.dispose());
}
