import { stage, timers } from '../engine';
import { Entry } from './entry';

/** Seconds between two looks. */
const INTERVAL = 0.2;

/** Waits for what sends no event. When the game ends first, what was to follow never runs. */
export async function waitUntil(condition: () => boolean): Promise<void> {
  const game = Entry.instance;
  while (game === Entry.instance && !condition()) await timers.sleep(INTERVAL);
  if (game !== Entry.instance) await new Promise(() => {});
}

/** For a window that comes by itself: it must not cover what a finger drags. */
export const waitUntilUntouched = (): Promise<void> => waitUntil(() => !stage.touches.isBusy);
