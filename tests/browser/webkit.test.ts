/*
 * Plays the guide as a new player in WebKit, then loads the game twice more: first with its
 * storage intact, then with only the cookies left. Both times, the player's id and the items must
 * equal those noted after the guide.
 */
import { test as anyTest, expect, onTestFinished } from 'vitest';
import { browsers } from './browsers';
import { LONGEST_WAIT } from './played-page';
import { startServer } from './set-up';
import { WebkitPage } from './webkit-page';

const test = anyTest.skipIf(!browsers.webkit.find());

declare global {
  interface Window {
    /**
     * The context of the game's sounds, which a browser starts only after a touch. Set by the test.
     */
    sound?: AudioContext;
  }
}

test('in WebKit, a new player learns to merge, and stays the same player after everything but the cookies was deleted', async () => {
  const server = await startServer();
  const game = await WebkitPage.launch();
  onTestFinished(() => game.close());
  const look = () =>
    game.evaluate(() => ({ player: window.game?.playerId?.(), items: window.game?.items?.() }));

  await game.open(server.address);
  await game.tapOn('agree_btn');
  await game.waitUntilReady();
  await game.tapOn('skip_btn');
  const lessons = await game.followGuideTo('210010');
  expect(lessons).toHaveLength(8);
  await game.savePicture('webkit-guide');
  const before = await look();
  expect(before.player).toMatch(/^\d+$/);

  await game.open(server.address);
  await game.waitUntilReady();
  expect(await look()).toEqual(before);
  // Must be in place before the tap below, which makes the page call `resume`. The wrapper notes
  // the context and passes the call on with the same `this`, so the sound still starts.
  await game.evaluate(() => {
    const { resume } = AudioContext.prototype;
    AudioContext.prototype.resume = function () {
      window.sound = this;
      return resume.call(this);
    };
  });
  await game.tap({ x: 1, y: 1 });
  const sound = () => game.evaluate(() => window.sound?.state);
  await expect.poll(sound, { timeout: LONGEST_WAIT }).toBe('running');

  await game.clearAllButCookies();
  await game.open(server.address);
  // The consent button is tapped again here, unlike after the plain reload, because the deletion
  // left only cookies.
  await game.tapOn('agree_btn');
  await game.waitUntilReady();
  expect(await look()).toEqual(before);
  expect(game.errors).toEqual([]);
});
