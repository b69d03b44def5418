import { stage, timers } from '../engine';
import { Entry } from './entry';

/** Seconds between two checks of the condition. */
const INTERVAL = 0.2;

/**
 * Waits for a condition that no event reports. If the game ends first, the promise stays pending,
 * so that the caller's next steps never run.
 */
export async function waitUntil(condition: () => boolean): Promise<void> {
  const game = Entry.instance;
  while (game === Entry.instance && !condition()) await timers.sleep(INTERVAL);
  if (game !== Entry.instance) await new Promise(() => {});
}

/**
 * Resolves when the player isn't tapping or dragging anything. Wait for this before a window opens
 * without a tap, because the window must not cover what the player is dragging.
 */
export const waitUntilUntouched = (): Promise<void> =>
  waitUntil(() => !stage.touches.isTappingOrDragging);
