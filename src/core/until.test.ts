/*
 * Tests that `waitUntil` continues once its condition holds, but stays pending if `Entry.instance`
 * was replaced meanwhile. Empty objects can stand for games, because only their identity is
 * compared.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { clock } from '../engine';
import { Entry } from './entry';
import { waitUntil } from './until';

afterEach(() => {
  Entry.instance = null;
});

async function pass(seconds: number): Promise<void> {
  for (let time = 0; time < seconds; time += 0.1) {
    clock.runFrame(0.1);
    // Lets the promise code between two frames run, so that `waitUntil` can check again and start
    // its next sleep.
    await new Promise((resolve) => setImmediate(resolve));
  }
}

test.each([
  ['the same game', false, 1],
  ['another game', true, 0],
])(
  'code after `waitUntil` runs only in the game that waited: %s',
  async (_, hasRestarted, calls) => {
    Entry.instance = {} as Entry;
    const next = vi.fn();
    let holds = false;
    void waitUntil(() => holds).then(next);
    await pass(1);
    expect(next).not.toHaveBeenCalled();
    if (hasRestarted) Entry.instance = {} as Entry;
    holds = true;
    await pass(1);
    expect(next).toHaveBeenCalledTimes(calls);
  },
);
