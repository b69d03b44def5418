/*
 * Compares the top strip of the screen before and after the page loses its WebGL context and gets
 * it back.
 */
import sharp from 'sharp';
import { expect } from 'vitest';
import { startPlayer, test } from './set-up';

test('the status bar looks the same after the graphics memory was lost', async () => {
  const game = await startPlayer();
  await game.openBoard();

  const statusBar = async (name: string): Promise<Buffer> =>
    sharp(await game.savePicture(name))
      .extract({ left: 0, top: 0, width: 195, height: 26 })
      .raw()
      .toBuffer();
  const before = await statusBar('context-before');
  await game.loseAndRestoreContext();
  const after = await statusBar('context-after');
  // Compares single colour values, not pixels. A value may differ by up to 60 before it counts.
  const changed = after.filter((value, at) => Math.abs(value - (before[at] ?? 0)) > 60);
  expect(changed.length).toBe(0);
  expect(game.errors).toEqual([]);
});
