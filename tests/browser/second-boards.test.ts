/*
 * Plays the boards of two live events by touch. One test follows the guide up to a certain step,
 * and the other compares a board's items before and after a reload.
 */
import { expect } from 'vitest';
import { LONGEST_WAIT } from './played-page';
import { startPlayer, test } from './set-up';

test("the kitchen's guide leads the player through the first dish", async () => {
  const game = await startPlayer({ events: 'chef', level: 16 });
  await game.goTo('chef_rule_view', ['center_button']);
  await game.tapOn('ok_btn');
  expect(await game.followGuideTo('210071')).toHaveLength(6);
  expect(game.errors).toEqual([]);
});

test('the board of a cup can be played, and is the same after a reload', async () => {
  const game = await startPlayer({ events: 'cup', level: 16 });
  const items = () => game.page.evaluate(() => window.game?.items?.() ?? {});
  await game.goTo('entrance_2026', ['center_button']);
  await game.goTo('cup_intro_view', ['items/board']);
  // The taps on the producer go to a fixed point without checking what covers it, so pop-ups must
  // be gone first.
  await game.closePopUps();
  const fresh = await items();
  const producer = await game.waitFor('item_4_5');
  for (let taps = 0; taps < 3; taps++) await game.tap(producer);
  const played = await items();
  // If the taps had changed nothing, the comparison after the reload would not show that progress
  // is kept.
  expect(played).not.toEqual(fresh);

  await game.page.reload();
  await game.waitUntilReady();
  await game.goTo('item_4_5', ['items/board']);
  await expect.poll(items, { timeout: LONGEST_WAIT }).toEqual(played);
  expect(game.errors).toEqual([]);
});
