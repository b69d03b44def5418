import { expect } from 'vitest';
import { startPlayer, test } from './set-up';

test('a player delivers two orders by touch, and builds the first object with the stars', async () => {
  const game = await startPlayer();
  /**
   * Returns the positions on the screen of a ready order's button and of two equal items, if there
   * are any.
   */
  const look = () =>
    game.page.evaluate(() => {
      const { where, items } = window.game ?? {};
      const cells = Object.entries(items?.() ?? {});
      const twins = cells.flatMap(([cell, id], index) => {
        const twin = cells.slice(index + 1).find(([, other]) => other === id);
        return twin ? [[where?.(cell), where?.(twin[0])]] : [];
      });
      return { button: where?.('complete_btn'), twins: twins[0] ?? [] };
    });

  /** Makes and merges items until an order is ready, and delivers it. */
  const serve = async (): Promise<void> => {
    const producer = await game.waitFor('item_4_5');
    for (let seen = await look(); !seen.button; seen = await look()) {
      const [from, to] = seen.twins;
      if (from && to) await game.drag(from, to, 3);
      else await game.tap(producer);
    }
    await game.tapOn('complete_btn');
    await game.page.waitForFunction(() => window.game?.where?.('thanks'));
    await game.page.waitForFunction(() => !window.game?.where?.('thanks'));
  };

  await game.tapOn('items/board');
  await game.page.waitForFunction(() => !window.game?.where?.('tab_bar'));
  await serve();
  await serve();
  await game.tapOn('magic_view');
  await game.tapOn('build_room_item/enter_btn');
  // The button now shows the price of the object's next level, so the object has been built.
  await game.waitFor('build_shortcut_button/btn/up');

  await game.page.reload();
  await game.waitUntilReady();
  await game.waitFor('build_shortcut_button/btn/up');
  expect(game.errors).toEqual([]);
});
