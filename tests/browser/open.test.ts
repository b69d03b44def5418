/*
 * Opens the game in a phone's browser and checks how it starts when things go well and when they
 * don't: with a closed server, a lost connection, a slow script or an old browser. Playwright's
 * routes cause the failures: a test blocks or answers certain requests, opens the page, and in
 * most cases lifts the block to see the game recover. The tests call `page.goto` instead of
 * `GamePage.open`, which would first create a record for some players and then wait for a game
 * that may not be ready.
 */
import type { Request, Route } from 'playwright-core';
import sharp from 'sharp';
import { expect } from 'vitest';
import { fromBase64, toBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';
import type { GamePage } from './game-page';
import { startPhone, startServer, test } from './set-up';

/** Returns the reply of a server that is closed to all players. */
function refusalFor(request: Request): string {
  // The game posts a form whose `data` field is a protobuf message in Base64. The refusal has the
  // same encoding and repeats the numbers of the message and of its body.
  const form = new URLSearchParams(request.postData() ?? '');
  const { head, body } = pbMsg.NcMessage.decode(fromBase64(form.get('data') ?? ''));
  const closed = pbMsg.NsBody.create({ mid: body?.mid, code: pbMsg.EnCode.CODE_SERVER_CLOSED });
  const reply = pbMsg.NsMessage.create({ msgId: head?.msgId, bodies: [closed] });
  return toBase64(pbMsg.NsMessage.encode(reply));
}

test('a new player can open the game, and stays the same player after later visits', async () => {
  const server = await startServer();
  const game = await startPhone({ isNew: true });
  const playerId = () => game.page.evaluate(() => window.game?.playerId?.());
  await game.page.goto(server.address);
  await game.tapOn('agree_btn');
  await game.waitUntilReady();
  const { channels } = await sharp(await game.savePicture('browser-open')).stats();
  // A picture of a single colour has a deviation of 0 in each channel, so this only proves that
  // something was drawn.
  expect(channels.some(({ stdev }) => stdev > 2)).toBe(true);
  await game.tapOn('skip_btn');
  await game.waitFor('room_view');

  const player = await playerId();
  expect(player).toMatch(/^\d+$/);
  await game.page.reload();
  await game.waitUntilReady();
  await game.waitFor('room_view');
  expect(await playerId()).toBe(player);

  // Some browsers delete everything except cookies if a page wasn't visited for a week.
  await game.page.goto('about:blank');
  const devtools = await game.page.context().newCDPSession(game.page);
  // Cookies are left out on purpose. They are what still tells the server who the player is.
  const storageTypes = 'local_storage,indexeddb,cache_storage';
  await devtools.send('Storage.clearDataForOrigin', { origin: server.address, storageTypes });
  await game.page.goto(server.address);
  // The agreement was kept in the local storage, so the page asks for it again.
  await game.tapOn('agree_btn');
  await game.waitUntilReady();
  expect(await playerId()).toBe(player);
  expect(game.errors).toEqual([]);
});

test('the development server opens the game from its sources', async () => {
  // The second argument replaces the built server with the one that runs from TypeScript.
  const server = await startServer({}, ['--import', 'tsx', 'tools/run/dev-server.ts']);
  const game = await startPhone();
  await game.page.goto(server.address);
  await game.waitUntilReady();
  expect(game.errors).toEqual([]);
});

test('while the server is closed, the game returns to the first page, whose button opens it again', async () => {
  const server = await startServer();
  const game = await startPhone();
  const messages = '**/kesto/api/msg';
  // Only the game's messages are refused. The page and its files still come from the real server.
  await game.page.route(messages, (route) => route.fulfill({ body: refusalFor(route.request()) }));
  await game.page.goto(server.address);
  await game.tapOn('green_btn');
  // Lifted before the tap, so that the next attempt reaches the real server.
  await game.page.unroute(messages);
  await game.page.getByRole('button', { name: '回到小巷' }).tap();
  await game.waitUntilReady();
});

test.each(['app/**', 'assets/index-*.js'])(
  'the page reports that %s could not be loaded, and opens the game as soon as the connection is back',
  async (files) => {
    const server = await startServer();
    const game = await startPhone();
    const lost = `**/${files}`;
    await game.page.route(lost, (route) => route.abort());
    await game.page.goto(server.address);
    await game.page.getByRole('button', { name: '再试一次' }).waitFor();
    // Nothing is tapped after this, so the page has to notice by itself that its files can be
    // loaded again.
    await game.page.unroute(lost);
    await game.waitUntilReady();
  },
);

test("without a connection, buttons that reload the page wait for it instead of opening the browser's error page", async () => {
  const server = await startServer();
  const game = await startPhone();
  const { page } = game;
  const again = page.getByRole('button', { name: '再试一次' });
  // The button belongs to the game's page, so seeing it after the tap proves that the browser's
  // error page hasn't taken its place.
  const tapOffline = async (tap: () => Promise<void>) => {
    await page.context().setOffline(true);
    await tap();
    await again.waitFor();
  };
  const script = '**/assets/index-*.js';
  // Blocks the script first, because the page shows its button only when something has failed.
  await page.route(script, (route) => route.abort());
  await page.goto(server.address);
  await tapOffline(() => again.tap());
  // The block has to go before the connection returns, or the page's next attempt could fail as
  // well.
  await page.unroute(script);
  await page.context().setOffline(false);
  await game.waitUntilReady();

  const messages = '**/kesto/api/msg';
  await page.route(messages, (route) => route.fulfill({ body: refusalFor(route.request()) }));
  await page.reload();
  await game.waitFor('green_btn');
  await tapOffline(() => game.tapOn('green_btn'));
  // A second tap without a connection must leave the button there.
  await tapOffline(() => again.tap());
  await page.unroute(messages);
  await page.context().setOffline(false);
  await page.getByRole('button', { name: '回到小巷' }).tap();
  await game.waitUntilReady();
});

test('the page offers to try again if its script takes more than a minute to load', async () => {
  const server = await startServer();
  const game = await startPhone();
  const { page } = game;
  // Installed before the page opens, so that the page's timers run on this clock.
  await page.clock.install();
  // The handler neither answers nor aborts the request, which keeps the script loading until
  // `coming.continue()`.
  const script = new Promise<Route>((resolve) => page.route('**/assets/index-*.js', resolve));
  // Waiting for the whole page would take forever, as its script is held back.
  await page.goto(server.address, { waitUntil: 'commit' });
  const coming = await script;
  // Moves the page's clock 61 seconds ahead, just past the minute, without waiting that long.
  await page.clock.runFor(61_000);
  const again = page.getByRole('button', { name: '再试一次' });
  await again.waitFor();
  await coming.continue();
  await again.waitFor({ state: 'hidden' });
  // From here, timers fire as usual again, which the starting game needs.
  await page.clock.resume();
  await game.waitUntilReady();
});

test('the game starts even if a browser adds scripts to the page and they fail to load', async () => {
  const server = await startServer();
  const game = await startPhone();
  const { page } = game;
  // Counts how often the added script is delivered, which is once for each time the page loads.
  let asked = 0;
  await page.route('**/added/lost.js', (route) => route.abort());
  await page.route('**/added/new.js', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: `/* ${++asked} */` }),
  );
  await page.addInitScript(() => {
    const add = () => {
      // The event also fires when the page is complete. Without this check, the scripts would be
      // added twice.
      if (document.readyState !== 'interactive') return;
      for (const name of ['lost', 'new']) {
        document.head.append(
          Object.assign(document.createElement('script'), { src: `/added/${name}.js` }),
        );
      }
    };
    document.addEventListener('readystatechange', add);
  });
  await page.goto(server.address);
  await game.waitUntilReady();
  // The 1 shows that the page loaded only once, so the lost script didn't make it reload.
  expect([await page.locator('[data-matter]').count(), asked]).toEqual([0, 1]);
});

// Each case has the end of the test's name and a function that makes the browser look old. It has
// to run before the page opens.
test.each<[string, (game: GamePage) => Promise<unknown>]>([
  [
    "can't read the game",
    ({ page }) => {
      // This is a syntax error in any browser, so nothing in the script runs.
      const body = 'class New { syntax of tomorrow }';
      return page.route('**/assets/index-*.js', (route) =>
        route.fulfill({ contentType: 'text/javascript', body }),
      );
    },
  ],
  [
    'lacks what the game needs',
    ({ page }) => page.addInitScript(() => Reflect.deleteProperty(window, 'createImageBitmap')),
  ],
])('in a browser that %s, the page says at once that the browser is too old', async (_, age) => {
  const server = await startServer();
  const game = await startPhone({ isNew: true });
  await age(game);
  await game.page.goto(server.address);
  // Ten seconds are far less than the minute after which a slow script is reported, so that
  // message can't be what ends the wait.
  await game.page.getByText('这个浏览器太旧了').waitFor({ timeout: 10_000 });
  // If the script didn't run, `window.game` may not exist, which counts as not ready.
  expect(await game.evaluate(() => window.game?.ready ?? false)).toBe(false);
  await game.savePicture('browser-old');
});
