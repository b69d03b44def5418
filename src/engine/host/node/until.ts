import { setTimeout as sleep } from 'node:timers/promises';
import { clock } from '../../time/clock';

export interface UntilOptions {
  /** Seconds of game time between two checks. With 0, the game's time stands still. */
  readonly step?: number;
  /** Real seconds after which `runUntil` gives up. */
  readonly timeout?: number;
}

/**
 * Runs frames until the condition is true. Between two frames, some real time passes, so that files
 * and replies can arrive. After `timeout`, it throws an error with the condition's source code.
 */
export async function runUntil(
  condition: () => unknown,
  { step = 1 / 60, timeout = 20 }: UntilOptions = {},
): Promise<void> {
  const deadline = performance.now() + timeout * 1000;
  while (!(await condition())) {
    if (performance.now() > deadline) {
      throw new Error(`This didn't become true within ${timeout} s: ${condition}`);
    }
    clock.runFrame(step);
    await sleep(1);
  }
}
