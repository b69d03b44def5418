import '../../src/engine/host/node/environment';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { controllersByWindow } from '../../tests/support/controllers-by-window';
import { Session } from '../bot/session';
import { TouchDriver } from '../bot/touch-driver';
import type { Measurements } from './measure';

setFlagsFromString('--expose-gc');
const collect = runInNewContext('gc') as () => void;

/** A bot that plays the whole game by touching the screens. */
const session = new Session({ seed: 5, driver: TouchDriver });

/**
 * Returns the megabytes of objects that the game holds after this many minutes of play. Destroys
 * closed windows first: the game keeps them for their next opening, so each newly opened window
 * would look like a leak.
 */
async function megabytesAfter(minutes: number): Promise<number> {
  if (session.secondsPlayed === 0) await session.begin();
  await session.playUntil(() => session.secondsPlayed >= minutes * 60);
  for (const window of controllersByWindow().values())
    if (!window.isViewVisible) window.destroyView();
  await new Promise((resolve) => setTimeout(resolve, 100));
  collect();
  return process.memoryUsage().heapUsed / 1e6;
}

let early = 0;

export const measurements: Measurements = {
  // After half an hour, everything is loaded that the start and the first rooms need.
  'objects in memory after half an hour of play': async () => {
    early = await megabytesAfter(30);
    return { value: early, unit: 'MB' };
  },
  'objects in memory after an hour of play': async () => {
    const value = await megabytesAfter(60);
    await session.end();
    return { value, unit: 'MB', goal: Math.ceil(early * 1.1) };
  },
};
