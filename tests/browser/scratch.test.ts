import sharp from 'sharp';
import { expect, onTestFinished, test } from 'vitest';
import { findChromium } from './chromium';
import { GamePage, type Point } from './game-page';
import { GameServer } from './game-server';

/** The foil is bluish, and the paper below it yellowish. */
async function seenAt(game: GamePage, name: string, points: readonly Point[]): Promise<string[]> {
  const picture = sharp(await game.picture(name)).resize(game.page.viewportSize()?.width);
  const { data, info } = await picture.raw().toBuffer({ resolveWithObject: true });
  return points.map(({ x, y }) => {
    const [red = 0, , blue = 0] = data.subarray(
      (Math.round(y) * info.width + Math.round(x)) * info.channels,
    );
    return blue > red ? 'foil' : 'paper';
  });
}

// Only a browser draws masks with a stencil.
test.skipIf(!findChromium())(
  'the foil of a scratch card gives way where the thumb rubs, and nowhere else',
  async () => {
    const server = await GameServer.start({ STAND_INS: '1', EVENTS: 'scratch' });
    onTestFinished(() => server.stop());
    const game = await GamePage.launch({ isSmall: true, level: 12 });
    onTestFinished(() => game.close());
    await game.open(server.address);
    await game.tapOn('skip_btn');
    const where = (path: string) => game.page.evaluate((name) => window.game?.where?.(name), path);
    // The start window's button leads to the card. Other windows may come first.
    while (!(await where('scratch_view'))) {
      const ok = (await where('scratch_start_view')) && (await where('ok_btn'));
      const next = ok || (await where('close_btn')) || (await where('ok_btn'));
      if (next && !(await where('scratch_view'))) await game.tap(next);
      await game.page.waitForTimeout(1000);
    }

    const { x, y } = await game.find('grid_5');
    const side = (await game.find('grid_6')).x - x;
    const at = (right: number, down: number) => ({ x: x + right * side, y: y + down * side });
    const probes = [at(-0.36, -0.2), at(-0.36, 0.22), at(0.64, -0.2)];
    await game.stroke(at(-0.34, -0.2), at(0.3, -0.2));
    await expect
      .poll(() => seenAt(game, 'scratch-rubbed', probes), { timeout: 10_000 })
      .toEqual(['paper', 'foil', 'foil']);
    await game.lift();
    expect(game.errors).toEqual([]);
  },
  90_000,
);
