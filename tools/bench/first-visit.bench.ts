import type { CDPSession, Page, Request } from 'playwright-core';
import { buildPage } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import type { Measurements } from './measure';

/** Bytes by what they were spent on. */
type Spending = (readonly [what: string, bytes: number])[];

/** A new player's way from the address to the board, on the release build. */
interface Visit {
  readonly untilFirstScreen: Spending;
  readonly untilBoard: Spending;
  readonly textures: Spending;
}

/** The first level at which no guide shows moves any more. */
const PAST_THE_GUIDES = 6;

declare global {
  interface Window {
    /** Counted by `spyOnPage`. */
    spy: { textures: Map<unknown, Spending[number]>; frames: number; readyAt: number };
  }
}

/** Runs in the page, before the game. */
function spyOnPage(): void {
  const spy: Window['spy'] = { textures: new Map(), frames: 0, readyAt: 0 };
  window.spy = spy;
  const gl = WebGL2RenderingContext.prototype;
  const { texImage2D, deleteTexture } = gl;
  gl.texImage2D = function (this: WebGL2RenderingContext, ...args: unknown[]) {
    // The short form takes the size from its image.
    const image = args[5] as { width: number; height: number };
    const [width, height] = args.length > 6 ? args.slice(3, 5) : [image.width, image.height];
    const bytes = Number(width) * Number(height) * 4;
    spy.textures.set(this.getParameter(this.TEXTURE_BINDING_2D), [`${width} × ${height}`, bytes]);
    Reflect.apply(texImage2D, this, args);
  };
  gl.deleteTexture = function (this: WebGL2RenderingContext, texture) {
    spy.textures.delete(texture);
    deleteTexture.call(this, texture);
  };
  const request = window.requestAnimationFrame;
  window.requestAnimationFrame = (callback) => {
    spy.frames++;
    if (!window.game?.ready) spy.readyAt = Date.now();
    return request(callback);
  };
}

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

/** The game fetches ahead for a while, and runs all frames for two seconds after a touch. */
async function untilNothingLoads(page: Page): Promise<void> {
  const isContent = (request: Request) => request.method() === 'GET';
  for (let request: Request | null | undefined; request !== null; ) {
    request = await page.waitForRequest(isContent, { timeout: 3000 }).catch(() => null);
  }
}

/** The median of some seconds, in time of the page's own thread: a busy machine adds little. */
async function scriptPerFrame(page: Page, devtools: CDPSession): Promise<number> {
  await untilNothingLoads(page);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const read = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    const seconds = metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? Number.NaN;
    return { seconds, frames: await page.evaluate(() => window.spy.frames) };
  };
  const times: number[] = [];
  for (let before = await read(); times.length < 5; ) {
    await page.waitForTimeout(2000);
    const after = await read();
    times.push(((after.seconds - before.seconds) * 1000) / (after.frames - before.frames));
    before = after;
  }
  return times.sort((a, b) => a - b)[2] as number;
}

/** The loader names functions through a helper that the page doesn't have. */
const spyScript = `window.__name = (value) => value; (${spyOnPage})()`;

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
    const textures = await page.evaluate(() => [...window.spy.textures.values()]);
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
    // Without a graphics card all pixels would allow ten frames a second, each with six frames' work.
    const screen = { width: 390, height: 844, deviceScaleFactor: 0.25, mobile: true };
    await devtools.send('Emulation.setDeviceMetricsOverride', screen);
    await page.evaluate(() => window.dispatchEvent(new Event('resize')));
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
const server = await GameServer.start();
const { untilFirstScreen, untilBoard, textures, script } = await visitTwice(server).finally(() =>
  server.stop(),
);

const total = (spending: Spending, unit: 'kB' | 'MB', goal: number) => () => {
  const size = { kB: 1e3, MB: 1e6 }[unit];
  const parts = spending.map(([what, bytes]) => [what, bytes / size] as const);
  return { value: parts.reduce((sum, [, value]) => sum + value, 0), unit, goal, parts };
};

export const measurements: Measurements = {
  'sent until the first screen': total(untilFirstScreen, 'kB', 900),
  "sent until a new player's board can be played": total(untilBoard, 'kB', 3000),
  'textures on the graphics chip at that moment': total(textures, 'MB', 48),
  'script a frame, room at rest': () => ({ value: script.room, unit: 'ms', goal: 0.4 }),
  'script a frame, board at rest': () => ({ value: script.board, unit: 'ms', goal: 0.25 }),
};
