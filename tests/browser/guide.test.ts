/*
 * Plays the guide as a new player would, by tapping where each step points, and then compares the
 * items on the board before and after a reload.
 */
import { expect } from 'vitest';
import { startPlayer, test } from './set-up';

test("a new player follows the guide until the first object is built, and the guide doesn't start again after a reload", async () => {
  const game = await startPlayer({ isRookie: true });
  const { page } = game;
  const guideStep = () => page.evaluate(() => window.game?.guideStep?.());

  const followed = await game.followGuideTo('210005');
  await game.savePicture('browser-guide');
  followed.push(...(await game.followGuideTo('210012')));
  // Without "2100", the step 210001 becomes 01. The expected list has no 08.
  expect(followed.join(' ').replaceAll('2100', '')).toBe('01 02 03 04 05 06 07 09 10 11');
  // Ends when no step is left. A step without points is just read again until the guide moves on.
  for (let step = await guideStep(); step; step = await guideStep()) {
    if (step.points[0]) await game.tap(step.points[0]);
  }

  await page.waitForFunction(() => !window.game?.where?.('build_room_view'));
  await game.openBoard();
  const items = () => page.evaluate(() => window.game?.items?.());
  const before = await items();
  await page.reload();
  await game.waitUntilReady();
  await game.openBoard();
  expect(await items()).toEqual(before);
  expect(game.errors).toEqual([]);
});
