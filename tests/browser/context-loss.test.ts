import sharp from 'sharp';
import { describe, expect, onTestFinished, test } from 'vitest';
import { findChromium } from './chromium';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

describe.skipIf(!findChromium())('after the graphics memory was lost', () => {
  test('the status bar shows the same pictures and texts as before', async () => {
    const server = await GameServer.start();
    onTestFinished(() => server.stop());
    const game = await GamePage.launch({ isSmall: true });
    onTestFinished(() => game.close());
    await game.open(server.address);
    await game.tapOn('skip_btn');
    await game.openBoard();

    const statusBar = async (name: string): Promise<Buffer> =>
      sharp(await game.picture(name))
        .extract({ left: 0, top: 0, width: 195, height: 26 })
        .raw()
        .toBuffer();
    const before = await statusBar('context-before');
    await game.loseContext();
    const after = await statusBar('context-after');
    const changed = after.filter((value, at) => Math.abs(value - (before[at] ?? 0)) > 60);
    expect(changed.length).toBe(0);
    expect(game.errors).toEqual([]);
  });
});
