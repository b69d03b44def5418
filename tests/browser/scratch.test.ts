import sharp from 'sharp';
import { expect } from 'vitest';
import type { GamePage } from './game-page';
import { LONGEST_WAIT, type Point } from './played-page';
import { startPlayer, test } from './set-up';

/**
 * Returns whether the screen shows foil or paper at each point. The foil is bluish, and the paper
 * below it yellowish.
 */
async function surfacesAt(
  game: GamePage,
  name: string,
  points: readonly Point[],
): Promise<string[]> {
  const picture = sharp(await game.savePicture(name)).resize(game.page.viewportSize()?.width);
  const { data, info } = await picture.raw().toBuffer({ resolveWithObject: true });
  return points.map(({ x, y }) => {
    const [red = 0, , blue = 0] = data.subarray(
      (Math.round(y) * info.width + Math.round(x)) * info.channels,
    );
    return blue > red ? 'foil' : 'paper';
  });
}

// Only a browser draws masks with a stencil buffer, so this can't be tested without one.
test('rubbing a scratch card removes the foil where the thumb was, and nowhere else', async () => {
  const game = await startPlayer({ events: 'scratch', level: 12 });
  await game.goTo('scratch_view', ['scratch_start_view/panel/ok_btn']);

  const { x, y } = await game.waitFor('grid_5');
  const side = (await game.waitFor('grid_6')).x - x;
  const at = (right: number, down: number) => ({ x: x + right * side, y: y + down * side });
  const probes = [at(-0.36, -0.2), at(-0.36, 0.22), at(0.64, -0.2)];
  await game.dragWithoutLifting(at(-0.34, -0.2), at(0.3, -0.2));
  await expect
    .poll(() => surfacesAt(game, 'scratch-rubbed', probes), { timeout: LONGEST_WAIT })
    .toEqual(['paper', 'foil', 'foil']);
  await game.liftFinger();
  expect(game.errors).toEqual([]);
});
