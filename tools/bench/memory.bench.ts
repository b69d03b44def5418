import '../../src/engine/host/node/environment';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { Life } from '../self-player/life';
import { ScreenGame } from '../self-player/screen-game';
import type { Measurements } from './measure';

setFlagsFromString('--expose-gc');
const collect = runInNewContext('gc') as () => void;

/** Plays by touch on the screens of the whole game. */
const life = new Life({ seed: 5, makeGame: (phone) => new ScreenGame(phone) });

/** What the game holds once it was played for so long, in MB. */
async function heldAfter(minutes: number): Promise<number> {
  if (life.played === 0) await life.begin();
  await life.playUntil(() => life.played >= minutes * 60);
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
    await life.end();
    return { value, unit: 'MB', goal: Math.ceil(first * 1.1) };
  },
};
