// npm run bench -- hour: runs the release build in Chromium, while every live event is running and
// a player opens window after window. MINUTES=6 makes it a short run. That can't show whether the
// heap stays level, because it grows for half an hour anyway: screens open for the first time, and
// the browser compiles more code.
import type { CDPSession } from 'playwright-core';
import { buildPageAndServer } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import type { Measurements } from './measure';
import { measureTotal, type Spending, spyScript, texturesOf } from './page-spy';
import { WindowTour } from './window-tour';

const MINUTES = Number(process.env.MINUTES ?? 60);
const HALF = MINUTES / 2;
/** A level at which players can take part in every live event. */
const LEVEL = 20;
const GROWTH = 1.1;
/**
 * Milliseconds until closed windows are gone. Some are kept for up to a minute of the game's clock,
 * which is faster here.
 */
const CLEANUP_WAIT = 15_000;

/**
 * Runs in the page, and makes the game's clock four times as fast. Nothing is drawn, because
 * without a graphics card this would take all the time. All scripts still run, and textures are
 * uploaded in the size for a phone.
 */
function speedUp(): void {
  const gl = WebGL2RenderingContext.prototype;
  gl.drawElements = gl.drawArrays = gl.clear = () => {};
  const request = window.requestAnimationFrame;
  window.requestAnimationFrame = (callback) => request((time) => callback(time * 4));
}

interface Held {
  /** Megabytes of the heap, including the buffers outside of it. */
  readonly heap: number;
  readonly textures: Spending;
}

/**
 * Measures the memory, always on the same screen. So any growth comes from things that were left
 * behind in memory.
 */
async function measureMemory(
  game: GamePage,
  tour: WindowTour,
  devtools: CDPSession,
): Promise<Held> {
  await tour.goToBoard();
  await game.closePopUps();
  await game.page.waitForTimeout(CLEANUP_WAIT);
  // Some windows were opened without the object that they should show. The console keeps their
  // errors, and everything to which the errors refer.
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
    const early = await heldAfter(HALF);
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

await buildPageAndServer();
const server = await GameServer.start({ EVENTS: 'all', STAND_INS: '1' });
const { early, late, peak, views, tour, errors } = await play(server).finally(() => server.stop());

const { openings, rounds } = tour;
const unseen = views.filter((name) => !openings.has(name));
const tenPercentOver = (value: number): number => Math.round(value * GROWTH * 10) / 10;
const earlyTextures = measureTotal(early.textures, 'MB', 128);

export const measurements: Measurements = {
  'views in the game': () => ({ value: views.length, unit: 'views' }),
  'of these, never opened': () => ({
    value: unseen.length,
    unit: 'views',
    parts: unseen.map((name) => [name, 1]),
  }),
  'openings of the other views': () => ({
    value: [...openings.values()].reduce((sum, count) => sum + count, 0),
    unit: 'times',
    parts: [...openings],
  }),
  'rounds through all windows': () => ({ value: rounds, unit: 'times' }),
  [`heap after ${HALF} minutes`]: () => ({ value: early.heap, unit: 'MB' }),
  [`heap after ${MINUTES} minutes`]: () => ({
    value: late.heap,
    unit: 'MB',
    goal: tenPercentOver(early.heap),
  }),
  [`textures after ${HALF} minutes`]: earlyTextures,
  [`textures after ${MINUTES} minutes`]: measureTotal(
    late.textures,
    'MB',
    tenPercentOver(earlyTextures().value),
  ),
  'the most textures at any time': measureTotal(peak, 'MB', 128),
  // Errors are counted, not thrown, so that the figures of a whole hour aren't lost because of one
  // error.
  'errors of the page': () => ({
    value: errors.length,
    unit: 'times',
    goal: 1,
    parts: [...new Set(errors)].map((error) => [error, 1]),
  }),
};
