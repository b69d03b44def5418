import sharp from 'sharp';
import { afterAll, afterEach, beforeAll, describe, expect, test } from 'vitest';
import { findChromium } from './chromium';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

describe.skipIf(!findChromium())('the game in a browser', () => {
  let server: GameServer;
  let game: GamePage;

  beforeAll(async () => {
    server = await GameServer.start();
  });
  afterAll(() => server?.stop());
  afterEach(() => game?.close());

  const playerId = () => game.page.evaluate(() => window.game?.playerId?.());

  test('opens for a new player, who is the same one after a reload', async () => {
    game = await GamePage.launch({ isNew: true });
    await game.page.goto(server.address);
    await game.tapOn('agree_btn');
    await game.ready();
    const { channels } = await sharp(await game.picture('browser-open')).stats();
    expect(channels.some(({ stdev }) => stdev > 2)).toBe(true);
    await game.tapOn('skip_btn');
    await game.find('room_view');

    const player = await playerId();
    expect(player).toMatch(/^\d+$/);
    await game.page.reload();
    await game.ready();
    await game.find('room_view');
    expect(await playerId()).toBe(player);
    expect(game.errors).toEqual([]);
  });

  test('offers to try again when nothing arrives, and then opens', async () => {
    game = await GamePage.launch();
    const lost = '**/app/**';
    await game.page.route(lost, (route) => route.abort());
    await game.page.goto(server.address);
    const again = game.page.getByRole('button', { name: '再试一次' });
    await again.waitFor();
    await game.page.unroute(lost);
    await again.tap();
    await game.ready();
  });
});
