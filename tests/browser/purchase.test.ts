import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { findChromium } from './chromium';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

describe.skipIf(!findChromium())('a purchase in a browser', () => {
  let server: GameServer;
  let game: GamePage;

  beforeAll(async () => {
    server = await GameServer.start({ STAND_INS: '1' });
    game = await GamePage.launch({ isSmall: true });
  });
  afterAll(async () => {
    await game?.close();
    await server?.stop();
  });

  async function read(path: string): Promise<string | null | undefined> {
    await game.find(path);
    return game.page.evaluate((label) => window.game?.text?.(label), path);
  }
  const diamonds = async () => Number(await read('diamond_label'));

  test('a player buys diamonds by touch, and finds them after a reload', async () => {
    await game.open(server.address);
    await game.tapOn('skip_btn');
    const before = await diamonds();
    await game.tapOn('diamond_layer');
    await game.tapOn('good_1090201/buy_btn');
    expect(await read('paper/price')).toBe('￥6');
    // The till ignores what could be the second half of a double tap.
    await game.page.waitForTimeout(600);
    await game.tapOn('till_pay_btn');
    await game.find('click_btn');

    await game.page.reload();
    await game.ready();
    await expect.poll(diamonds, { timeout: 10_000 }).toBe(before + 60);
    expect(game.errors).toEqual([]);
  });
});
