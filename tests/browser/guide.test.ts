import { describe, expect, onTestFinished, test } from 'vitest';
import { findChromium } from './chromium';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

describe.skipIf(!findChromium())('the rookie guide in a browser', () => {
  test('a new player follows the finger to the first build, and is not led again', async () => {
    const server = await GameServer.start();
    onTestFinished(() => server.stop());
    const game = await GamePage.launch({ isRookie: true, isSmall: true });
    onTestFinished(() => game.close());
    const { page } = game;
    const guideStep = () => page.evaluate(() => window.game?.guideStep?.());
    await game.open(server.address);
    await game.tapOn('skip_btn');

    const followed: string[] = [];
    while (followed.at(-1) !== '210012') {
      await game.find('rims/rim');
      await page.waitForFunction(() => window.game?.guideStep?.()?.points.length);
      const { id = '', points = [] } = (await guideStep()) ?? {};
      const [from, to] = points;
      if (id === '210005') await game.picture('browser-guide');
      if (from) await (to ? game.drag(from, to) : game.tap(from));
      if (followed.at(-1) !== id) followed.push(id);
      if (id === '210012' && (await guideStep())?.id === id) followed.pop();
    }
    expect(followed.join(' ').replaceAll('2100', '')).toBe('01 02 03 04 05 06 07 09 10 11 12');

    await page.waitForFunction(() => !window.game?.where?.('build_room_view'));
    await game.openBoard();
    const items = () => page.evaluate(() => window.game?.items?.());
    const before = await items();
    await page.reload();
    await game.ready();
    await game.openBoard();
    expect(await items()).toEqual(before);
    expect(game.errors).toEqual([]);
  }, 120_000);
});
