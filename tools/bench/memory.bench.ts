import '../../src/engine/host/node/environment';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { Session } from '../bot/session';
import { TouchDriver } from '../bot/touch-driver';
import type { Measurements } from './measure';

setFlagsFromString('--expose-gc');
const collect = runInNewContext('gc') as () => void;

/** Plays by touch on the screens of the whole game. */
const session = new Session({ seed: 5, driver: TouchDriver });

/** What the game holds once it was played for so long, in MB. */
async function heldAfter(minutes: number): Promise<number> {
  if (session.played === 0) await session.begin();
  await session.playUntil(() => session.played >= minutes * 60);
  await new Promise((resolve) => setTimeout(resolve, 100));
  collect();
  const { heapUsed, external } = process.memoryUsage();
  return (heapUsed + external) / 1e6;
}

let first = 0;

export const measurements: Measurements = {
  'held after ten minutes of play': async () => {
    first = await heldAfter(10);
    return { value: first, unit: 'MB' };
  },
  // New rooms have more in them, which is no leak.
  'held after an hour of play': async () => {
    const value = await heldAfter(60);
    await session.end();
    return { value, unit: 'MB', goal: Math.ceil(first * 1.1) };
  },
};
