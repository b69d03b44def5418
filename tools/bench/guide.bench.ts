import '../../src/engine/host/node/environment';
import { clock } from '../../src/engine';
import { GuideManager } from '../../src/guide/guide-manager';
import { buildPage } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import { GameRun } from '../../tests/game/start-game';
import { followFinger, forcedStep } from '../bot/follow-finger';
import { type Measurements, ms } from './measure';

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

/** Of the page's own thread, which a busy machine doesn't change much. It includes the drawing of the board. */
async function scriptTimeInBrowser(): Promise<number> {
  await buildPage();
  const server = await GameServer.start();
  const game = await GamePage.launch({ isRookie: true, isSmall: true });
  try {
    await game.open(server.address);
    await game.tapOn('skip_btn');
    await game.followGuideTo(BUSIEST_STEP);
    const devtools = await game.page.context().newCDPSession(game.page);
    await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
    const worked = async (): Promise<number> => {
      await game.page.evaluate(async (frames) => {
        while (frames-- > 0) await new Promise(requestAnimationFrame);
      }, FRAMES);
      const { metrics } = await devtools.send('Performance.getMetrics');
      return (metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? 0) * 1000;
    };
    const warm = await worked();
    return ((await worked()) - warm) / FRAMES;
  } finally {
    await game.close();
    await server.stop();
  }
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
    return ms(value, 0.3);
  },
  'the same in a browser, with drawing': async () => ms(await scriptTimeInBrowser()),
};
