import '../../src/engine/host/node/environment';
import { clock } from '../../src/engine';
import { GuideManager } from '../../src/guide/guide-manager';
import { GameRun } from '../../tests/game/start-game';
import { followFinger, forcedStep } from '../bot/follow-finger';
import type { Measurements } from './measure';

const FRAMES = 600;
const ROUNDS = 9;
/** The finger slides, the rims breathe, and a pair of items is searched at every look. */
const BUSIEST_STEP = '210005';

/** Milliseconds of script in a frame, in the round that was least disturbed. */
function frameTime(): number {
  const rounds = Array.from({ length: ROUNDS }, () => {
    const start = performance.now();
    for (let frame = 0; frame < FRAMES; frame++) clock.step(1 / 60);
    return (performance.now() - start) / FRAMES;
  });
  return Math.min(...rounds);
}

export const measurements: Measurements = {
  'a frame of the board under a guide’s overlay, without drawing': async () => {
    const run = await (await GameRun.prepare()).enterLane();
    await run.until(() => {
      const isThere = forcedStep()?.configId === BUSIEST_STEP;
      if (!isThere) followFinger(run.finger);
      return isThere;
    });
    const value = frameTime();
    if (!GuideManager.instance.isExecuting()) throw new Error('The guide has ended meanwhile.');
    await run.close();
    return { value, unit: 'ms', goal: 0.3 };
  },
};
