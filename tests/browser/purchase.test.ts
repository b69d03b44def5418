/*
 * Buys one pack of diamonds and compares the balance on the screen before the purchase with the
 * one that a reloaded page shows.
 */
import { expect } from 'vitest';
import { LONGEST_WAIT } from './played-page';
import { startPlayer, test } from './set-up';

test('a player buys diamonds by touch, and still has them after a reload', async () => {
  const game = await startPlayer();
  async function read(path: string): Promise<string | null | undefined> {
    await game.waitFor(path);
    return game.page.evaluate((label) => window.game?.text?.(label), path);
  }
  const diamonds = async () => Number(await read('diamond_label'));

  const before = await diamonds();
  await game.tapOn('diamond_layer');
  await game.tapOn('good_1090201/buy_btn');
  expect(await read('paper/price')).toBe('￥6');
  // The payment window ignores taps that could be the second half of a double tap.
  await game.page.waitForTimeout(600);
  await game.tapOn('till_pay_btn');
  // Reloading before this button appears could interrupt the purchase.
  await game.waitFor('click_btn');

  await game.page.reload();
  await game.waitUntilReady();
  // Polls until the label shows the exact sum: a player who had 100 diamonds must have 160.
  await expect.poll(diamonds, { timeout: LONGEST_WAIT }).toBe(before + 60);
  expect(game.errors).toEqual([]);
});
