import sharp from 'sharp';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { findChromium } from './chromium';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

describe.skipIf(!findChromium())('the game in a browser', () => {
  let server: GameServer;
  let game: GamePage;

  beforeAll(async () => {
    server = await GameServer.start();
    game = await GamePage.launch();
  });
  afterAll(() => Promise.all([server?.stop(), game?.close()]));

  test('opens and draws its first screen', async () => {
    await game.open(server.address);
    const { channels } = await sharp(await game.picture('browser-open')).stats();
    expect(channels.some(({ stdev }) => stdev > 2)).toBe(true);
    expect(game.errors).toEqual([]);
  });
});
