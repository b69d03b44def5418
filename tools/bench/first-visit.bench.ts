import type { CDPSession } from 'playwright-core';
import { buildPage } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import { type Measurements, ms } from './measure';
import {
  FEW_PIXELS,
  type Spending,
  scriptPerFrame,
  setPixelRatio,
  spyScript,
  texturesOf,
  total,
} from './page-spy';

/** A new player's way from the address to the board, on the release build. */
interface Visit {
  readonly untilFirstScreen: Spending;
  readonly untilBoard: Spending;
  readonly textures: Spending;
}

/** The first level at which no guide shows moves any more. */
const PAST_THE_GUIDES = 6;

/** Returns a function that lists what the page asked for before a time, once all has arrived. */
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
    await game.find('pointer/hand');
    await game.openBoard();
    const textures = await texturesOf(page);
    const untilBoard = await sent(Date.now());
    if (game.errors.length > 0) throw new Error(game.errors.join('\n'));
    return { untilFirstScreen, untilBoard, textures };
  } finally {
    await game.close();
  }
}

/** In ms. A beginner's screens never rest, since a guide's finger shows the next move. */
async function scriptAtRest(server: GameServer): Promise<{ room: number; board: number }> {
  const game = await GamePage.launch({ level: PAST_THE_GUIDES });
  const { page } = game;
  try {
    await page.addInitScript(spyScript);
    const devtools = await page.context().newCDPSession(page);
    await game.open(server.address);
    await setPixelRatio(page, devtools, FEW_PIXELS);
    await game.tapOn('skip_btn');
    await game.closePopUps();
    const room = await scriptPerFrame(page, devtools);
    await game.openBoard();
    const board = await scriptPerFrame(page, devtools);
    if (game.errors.length > 0) throw new Error(game.errors.join('\n'));
    return { room, board };
  } finally {
    await game.close();
  }
}

async function visitTwice(server: GameServer) {
  return { ...(await visit(server)), script: await scriptAtRest(server) };
}

await buildPage();
const server = await GameServer.start({ EVENTS: 'all' });
const { untilFirstScreen, untilBoard, textures, script } = await visitTwice(server).finally(() =>
  server.stop(),
);

export const measurements: Measurements = {
  'sent until the first screen': total(untilFirstScreen, 'kB', 900),
  "sent until a new player's board can be played": total(untilBoard, 'kB', 3000),
  'textures on the graphics chip at that moment': total(textures, 'MB', 48),
  'script a frame, room at rest': () => ms(script.room, 0.4),
  'script a frame, board at rest': () => ms(script.board, 0.25),
};
