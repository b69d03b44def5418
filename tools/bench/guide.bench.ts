import '../../src/engine/host/node/environment';
import { GuideManager } from '../../src/guide/guide-manager';
import { GameRun } from '../../tests/game/start-game';
import { followGuideHand, forcedStep } from '../bot/follow-guide';
import { type Measurements, ms } from './measure';
import { timeOfFrame } from './time-of-frame';

/**
 * The step of the guide with the most work in each frame: the finger moves, the highlighted edges
 * pulsate, and the game keeps searching for a pair of items.
 */
const BUSIEST_STEP = '210005';

const run = await (await GameRun.prepare()).openAndSkipStory();
await run.runUntil(() => {
  const isThere = forcedStep()?.configId === BUSIEST_STEP;
  if (!isThere) followGuideHand(run.finger);
  return isThere;
});
const frame = await timeOfFrame(600, 8);
if (!GuideManager.instance.isExecuting())
  throw new Error('The guide ended during the measurement.');
await run.close();

export const measurements: Measurements = {
  'a frame of the board under a guide, without drawing': () => ms(frame, 0.3),
};
