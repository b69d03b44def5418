import type { CDPSession } from 'playwright-core';
import { buildPageAndServer } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import { type Measured, type Measurements, ms } from './measure';
import {
  FEW_PIXELS,
  measureTotal,
  type Spending,
  scriptTimePerFrame,
  setPixelRatio,
  spyScript,
  texturesOf,
} from './page-spy';

/** What a new player loads between opening the address and the board, in the release build. */
interface Visit {
  readonly untilFirstScreen: Spending;
  readonly textures: Spending;
}

interface Arrival {
  readonly seconds: number;
  readonly sent: Spending;
}

/**
 * When a new player on a slow connection reaches the first button and the first lesson. The player
 * skips the story.
 */
interface SlowVisit {
  readonly firstButton: Arrival;
  readonly firstLesson: Arrival;
}

/** Bytes per second, and milliseconds until a reply begins. */
const SLOW_CONNECTION = { downloadThroughput: 2e6 / 8, uploadThroughput: 1e6 / 8, latency: 60 };
/** Id of the first step of the guide on the board. */
const FIRST_LESSON = '210002';
/**
 * Number of visits. Only the fastest one counts, because other work on the machine can only slow a
 * visit down.
 */
const SLOW_VISITS = 2;

/** The lowest level at which no guide shows moves. */
const LEVEL_WITHOUT_GUIDES = 6;

/**
 * Records the requests of the page. The returned function lists all requests that were made before
 * a certain time, with their sizes. It waits until their replies have arrived.
 */
async function watchNetwork(devtools: CDPSession): Promise<(time: number) => Promise<Spending>> {
  const requests: { at: number; size: Promise<Spending[number]> }[] = [];
  const open = new Map<string, (bytes: number) => void>();
  devtools.on('Network.requestWillBeSent', ({ requestId, request: { url }, wallTime }) => {
    if (!url.startsWith('http')) return;
    const { pathname } = new URL(url);
    requests.push({
      at: wallTime * 1000,
      size: new Promise((done) => open.set(requestId, (bytes) => done([pathname, bytes]))),
    });
  });
  devtools.on('Network.loadingFinished', (end) => open.get(end.requestId)?.(end.encodedDataLength));
  devtools.on('Network.loadingFailed', (end) => open.get(end.requestId)?.(0));
  await devtools.send('Network.enable');
  return (time) => Promise.all(requests.filter(({ at }) => at <= time).map(({ size }) => size));
}

async function visit(server: GameServer): Promise<Visit> {
  const game = await GamePage.launch({ isRookie: true });
  const { page } = game;
  try {
    await page.addInitScript(spyScript);
    const devtools = await page.context().newCDPSession(page);
    const sent = await watchNetwork(devtools);
    await game.open(server.address);
    const untilFirstScreen = await sent(await page.evaluate(() => window.spy.readyAt));
    await game.tapOn('skip_btn');
    await game.waitFor('pointer/hand');
    await game.openBoard();
    const textures = await texturesOf(page);
    if (game.errors.length > 0) throw new Error(game.errors.join('\n'));
    return { untilFirstScreen, textures };
  } finally {
    await game.close();
  }
}

async function visitSlowly(server: GameServer): Promise<SlowVisit> {
  const game = await GamePage.launch({ isRookie: true, isSmall: true });
  const { page } = game;
  try {
    const devtools = await page.context().newCDPSession(page);
    const sent = await watchNetwork(devtools);
    await devtools.send('Network.emulateNetworkConditions', { offline: false, ...SLOW_CONNECTION });
    await game.open(server.address);
    const [begin, ready = Number.NaN] = await game.evaluate(() => [
      performance.timeOrigin,
      performance.getEntriesByName('ready')[0]?.startTime,
    ]);
    await game.tapOn('skip_btn');
    await game.followGuideTo(FIRST_LESSON);
    const lesson = await game.evaluate(() => performance.now());
    if (game.errors.length > 0) throw new Error(game.errors.join('\n'));
    const arrival = async (time: number): Promise<Arrival> => ({
      seconds: time / 1000,
      sent: await sent(begin + time),
    });
    return { firstButton: await arrival(ready), firstLesson: await arrival(lesson) };
  } finally {
    await game.close();
  }
}

/**
 * Returns the milliseconds of script per frame. The player is past the first levels, where a
 * guide's finger always shows the next move, so that the screen never rests.
 */
async function scriptAtRest(server: GameServer): Promise<{ room: number; board: number }> {
  const game = await GamePage.launch({ level: LEVEL_WITHOUT_GUIDES });
  const { page } = game;
  try {
    await page.addInitScript(spyScript);
    const devtools = await page.context().newCDPSession(page);
    await game.open(server.address);
    await setPixelRatio(page, devtools, FEW_PIXELS);
    await game.tapOn('skip_btn');
    await game.closePopUps();
    const room = await scriptTimePerFrame(page, devtools);
    await game.openBoard();
    const board = await scriptTimePerFrame(page, devtools);
    if (game.errors.length > 0) throw new Error(game.errors.join('\n'));
    return { room, board };
  } finally {
    await game.close();
  }
}

async function measure(server: GameServer) {
  const slow: SlowVisit[] = [];
  while (slow.length < SLOW_VISITS) slow.push(await visitSlowly(server));
  return { ...(await visit(server)), slow, script: await scriptAtRest(server) };
}

/** The `parts` of this measurement are the seconds that each file takes on the slow connection. */
const onSlowLine = (which: keyof SlowVisit, goal: number, byClock: number) => (): Measured => {
  const arrivals = slow.map((visit) => visit[which]);
  const { seconds, sent } = arrivals.reduce((a, b) => (b.seconds < a.seconds ? b : a));
  const parts = sent.map(
    ([file, bytes]) => [file, bytes / SLOW_CONNECTION.downloadThroughput] as const,
  );
  return { value: seconds, unit: 's', goal, byClock, parts };
};

await buildPageAndServer();
const server = await GameServer.start({ EVENTS: 'all' });
const { untilFirstScreen, slow, textures, script } = await measure(server).finally(() =>
  server.stop(),
);

export const measurements: Measurements = {
  'downloaded until the first screen': measureTotal(untilFirstScreen, 'kB', 900),
  'until the first button, at 2 Mbit/s': onSlowLine('firstButton', 3.7, 3),
  'until the first lesson on the board, at 2 Mbit/s': onSlowLine('firstLesson', 10, 8.5),
  'textures on the GPU, on the board': measureTotal(textures, 'MB', 48),
  'script per frame, room at rest': () => ms(script.room, 0.4),
  'script per frame, board at rest': () => ms(script.board, 0.25),
};
