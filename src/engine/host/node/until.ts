import { setTimeout as sleep } from 'node:timers/promises';
import { clock } from '../../time/clock';

export interface UntilOptions {
  /** Seconds of the game between two looks; with 0 its time stands still. */
  readonly step?: number;
  /** Real seconds after which it gives up. */
  readonly timeout?: number;
}

/**
 * Runs frames until the condition holds, with a moment of real time between them for files and
 * replies to arrive. Throws with the condition's source when it never does.
 */
export async function runUntil(
  condition: () => unknown,
  { step = 1 / 60, timeout = 20 }: UntilOptions = {},
): Promise<void> {
  const deadline = performance.now() + timeout * 1000;
  while (!(await condition())) {
    if (performance.now() > deadline) {
      throw new Error(`Waited ${timeout} s in vain for ${condition}`);
    }
    clock.step(step);
    await sleep(1);
  }
}
