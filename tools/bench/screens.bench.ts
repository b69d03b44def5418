import type { Page } from 'playwright-core';
import { buildPage } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import { type Measurements, ms } from './measure';

interface Times {
  /** From the finger's lifting to the first frame with the window in it. */
  readonly popup: number;
  /** Script time of a frame of the room at rest. */
  readonly rest: number;
}

const SECONDS = 5;
const OPENINGS = 7;

let times: Promise<Times> | null = null;

function measureScreens(): Promise<Times> {
  times ??= (async () => {
    await buildPage();
    const server = await GameServer.start();
    const game = await GamePage.launch();
    try {
      await game.open(server.address);
      await game.tapOn('skip_btn');
      await game.find('room_view');
      // What the start loads for later is there by then.
      await game.page.waitForTimeout(5000);
      const rest = await scriptOfFrame(game.page);
      const openings: number[] = [];
      for (let round = 0; round < OPENINGS; round++) openings.push(await openPopup(game));
      return { rest, popup: openings.sort((a, b) => a - b)[OPENINGS >> 2] as number };
    } finally {
      await game.close();
      await server.stop();
    }
  })();
  return times;
}

async function scriptOfFrame(page: Page): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  // What the thread itself worked, not how long it waited for a busy machine.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const script = async (): Promise<number> => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? 0;
  };
  const before = await script();
  const frames = await page.evaluate(async (seconds) => {
    const end = performance.now() + seconds * 1000;
    let count = 0;
    for (; performance.now() < end; count++) await new Promise(requestAnimationFrame);
    return count;
  }, SECONDS);
  const taken = (await script()) - before;
  await devtools.detach();
  return (taken * 1000) / frames;
}

async function openPopup(game: GamePage): Promise<number> {
  const button = await game.find('level_layer');
  const seen = game.page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const once = { capture: true, once: true };
        window.addEventListener(
          'pointerup',
          async () => {
            const lifted = performance.now();
            do await new Promise(requestAnimationFrame);
            while (!window.game?.where?.('level_info_view'));
            resolve(performance.now() - lifted);
          },
          once,
        );
      }),
  );
  await game.tap(button);
  const time = await seen;
  await game.tapOn('level_info_view/panel/close_btn');
  await game.page.waitForFunction(() => !window.game?.where?.('level_info_view'));
  return time;
}

export const measurements: Measurements = {
  'a window opens, to its first frame': async () => ms((await measureScreens()).popup, 50),
  'the room at rest, script of a frame': async () => ms((await measureScreens()).rest, 0.4),
};
