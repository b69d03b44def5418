// npm run bench -- hour: the release build in Chromium, while every event runs and a player opens
// window after window. MINUTES=6 makes a short run of it.
import type { CDPSession } from 'playwright-core';
import { buildPage } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import type { Measurements } from './measure';
import { measureTotal, type Spending, spyScript, texturesOf } from './page-spy';
import { WindowTour } from './window-tour';

const MINUTES = Number(process.env.MINUTES ?? 60);
/** Every event admits a player of this level. */
const LEVEL = 20;
const GROWTH = 1.1;
/** In ms. Some windows stay for a while after they are closed: at most a minute by the game's clock. */
const CLEANUP_WAIT = 15_000;

/**
 * Runs in the page. All script runs and all textures are uploaded at a phone's size, but no pixel is
 * filled, which without a graphics card would take all the time. The game's clock runs four times as fast.
 */
function speedUp(): void {
  const gl = WebGL2RenderingContext.prototype;
  gl.drawElements = gl.drawArrays = gl.clear = () => {};
  const request = window.requestAnimationFrame;
  window.requestAnimationFrame = (callback) => request((time) => callback(time * 4));
}

interface Held {
  /** In MB, with the buffers outside of it. */
  readonly heap: number;
  readonly textures: Spending;
}

/** Always on the same screen, so that only what was left behind differs. */
async function measureMemory(
  game: GamePage,
  tour: WindowTour,
  devtools: CDPSession,
): Promise<Held> {
  await tour.goToBoard();
  await game.closePopUps();
  await game.page.waitForTimeout(CLEANUP_WAIT);
  // The errors of windows that were opened bare stay in the console, with all that they hold.
  await devtools.send('Runtime.discardConsoleEntries');
  await devtools.send('HeapProfiler.collectGarbage');
  const { usedSize, backingStorageSize } = await devtools.send('Runtime.getHeapUsage');
  return { heap: (usedSize + backingStorageSize) / 1e6, textures: await texturesOf(game.page) };
}

async function play(server: GameServer) {
  const game = await GamePage.launch({ level: LEVEL });
  const { page } = game;
  try {
    await page.addInitScript(`${spyScript}; (${speedUp})()`);
    const devtools = await page.context().newCDPSession(page);
    await game.open(server.address);
    await game.tapOn('skip_btn');
    const tour = new WindowTour(game);
    const start = Date.now();
    const heldAfter = async (minutes: number): Promise<Held> => {
      while (Date.now() - start < minutes * 60_000) await tour.step();
      return measureMemory(game, tour, devtools);
    };
    const early = await heldAfter(MINUTES / 6);
    const late = await heldAfter(MINUTES);
    const { peak, views } = await page.evaluate(() => ({
      peak: window.spy.peak,
      views: window.game?.views?.().all ?? [],
    }));
    return { early, late, peak, views, tour, errors: game.errors };
  } finally {
    await game.close();
  }
}

await buildPage();
const server = await GameServer.start({ EVENTS: 'all', STAND_INS: '1' });
const { early, late, peak, views, tour, errors } = await play(server).finally(() => server.stop());

const { openings, rounds } = tour;
const unseen = views.filter((name) => !openings.has(name));
const tenPercentOver = (value: number): number => Math.round(value * GROWTH * 10) / 10;
const earlyTextures = measureTotal(early.textures, 'MB', 128);

export const measurements: Measurements = {
  'views that the features bring': () => ({ value: views.length, unit: 'views' }),
  'of these, never reached': () => ({
    value: unseen.length,
    unit: 'views',
    parts: unseen.map((name) => [name, 1]),
  }),
  'the others were opened': () => ({
    value: [...openings.values()].reduce((sum, count) => sum + count, 0),
    unit: 'times',
    parts: [...openings],
  }),
  'the tour went round': () => ({ value: rounds, unit: 'times' }),
  [`heap after ${MINUTES / 6} minutes`]: () => ({ value: early.heap, unit: 'MB' }),
  [`heap after ${MINUTES} minutes`]: () => ({
    value: late.heap,
    unit: 'MB',
    goal: tenPercentOver(early.heap),
  }),
  [`textures after ${MINUTES / 6} minutes`]: earlyTextures,
  [`textures after ${MINUTES} minutes`]: measureTotal(
    late.textures,
    'MB',
    tenPercentOver(earlyTextures().value),
  ),
  'textures at their most': measureTotal(peak, 'MB', 128),
  // An hour is too long to lose its figures to one.
  'the page reported an error': () => ({
    value: errors.length,
    unit: 'times',
    goal: 1,
    parts: [...new Set(errors)].map((error) => [error, 1]),
  }),
};
