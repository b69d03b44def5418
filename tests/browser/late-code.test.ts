/*
 * Blocks the script of one window, taps its entry, and taps again once the script can be loaded.
 */
import { expect } from 'vitest';
import { startPlayer, test } from './set-up';

test('a window whose code could not be loaded opens as soon as the network is back', async () => {
  const game = await startPlayer();
  await game.openBoard();

  const code = /ware-house-view-[\w-]+\.js$/;
  await game.page.route(code, (route) => route.abort());
  // Listens before the tap, so that the failed request can't be missed.
  const cutOff = game.page.waitForEvent('requestfailed');
  await game.tapOn('ware_house_entry');
  expect((await cutOff).url()).toMatch(code);

  await game.page.unroute(code);
  await game.tapOn('ware_house_entry');
  await game.waitFor('ware_house_view/panel');
});
