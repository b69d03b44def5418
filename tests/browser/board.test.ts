/*
 * Plays one session on the board in a real page, with a single player whose state carries over
 * from step to step. The merged item goes to the warehouse before the reload and is taken out
 * after it, so the test covers the saving of both places.
 */
import { expect } from 'vitest';
import { startPlayer, test } from './set-up';

test('a player makes, merges, sells and stores items by touch, and finds the same board after a reload', async () => {
  const game = await startPlayer();
  const items = () => game.page.evaluate(() => window.game?.items?.() ?? {});
  /** Returns two cells with the same item, if there are any. */
  const findTwins = async (): Promise<readonly [string, string] | null> => {
    const cells = Object.entries(await items());
    for (const [cell, id] of cells) {
      // Compares ids but skips the cell itself: for {a: 1, b: 2, c: 1} the result is [a, c].
      const twin = cells.find(([other, otherId]) => other !== cell && otherId === id);
      if (twin) return [cell, twin[0]];
    }
    return null;
  };

  await game.openBoard();
  const [producer = ''] = Object.keys(await items());
  const middle = await game.waitFor(producer);
  await game.tap(middle);
  let twins = await findTwins();
  for (; !twins; twins = await findTwins()) await game.tap(middle);

  const [from, to] = twins;
  // Read before the drag, because the merge empties `from` and changes the item in `to`.
  const { [from]: kind } = await items();
  await game.drag(await game.waitFor(from), await game.waitFor(to));
  const merged = await items();
  expect(merged).not.toHaveProperty(from);
  expect(merged[to]).not.toBe(kind);

  await game.drag(await game.waitFor(to), await game.waitFor('ware_house_entry'));
  expect(await items()).not.toHaveProperty(to);

  // Three filled cells leave something besides the producer on the board after one item is sold.
  while (Object.keys(await items()).length < 3) await game.tap(middle);
  const [sold = ''] = Object.keys(await items()).filter((cell) => cell !== producer);
  await game.tapOn(sold);
  await game.tapOn('operate_btns/drop');
  const before = await items();
  expect(before).not.toHaveProperty(sold);

  await game.page.reload();
  await game.waitUntilReady();
  await game.openBoard();
  expect(await items()).toEqual(before);
  await game.tapOn('ware_house_entry');
  await game.tapOn('shelf/ware_grid');
  await game.tapOn('close_btn');
  // The item returns with a delay, so this waits for one more cell than before the reload, for
  // example 3 instead of 2.
  await game.page.waitForFunction(
    (count) => Object.keys(window.game?.items?.() ?? {}).length === count,
    Object.keys(before).length + 1,
  );
  // Checks the values only, as the item may come back in another cell.
  expect(Object.values(await items())).toContain(merged[to]);
  expect(game.errors).toEqual([]);
});
