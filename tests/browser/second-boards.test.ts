import { describe, expect, onTestFinished, test } from 'vitest';
import { findChromium } from './chromium';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

async function start(events: string): Promise<GamePage> {
  const server = await GameServer.start({ STAND_INS: '1', EVENTS: events });
  onTestFinished(() => server.stop());
  const game = await GamePage.launch({ isSmall: true, level: 16 });
  onTestFinished(() => game.close());
  await game.open(server.address);
  await game.tapOn('skip_btn');
  return game;
}

/** Taps the first of these buttons that is seen, until the goal is. Pop-ups may come at any time. */
async function goTo(game: GamePage, goal: string, buttons: readonly string[]): Promise<void> {
  const look = (paths: readonly string[]) =>
    game.page.evaluate((all) => all.map((path) => window.game?.where?.(path)), paths);
  for (let turn = 0; turn < 90; turn++) {
    const [there, ...places] = await look([goal, ...buttons]);
    if (there) return;
    const place = places.find(Boolean);
    if (place) await game.tap(place);
    await game.page.waitForTimeout(700);
  }
  await game.picture('browser-second-boards');
  throw new Error(`"${goal}" never came.`);
}

describe.skipIf(!findChromium())('the second boards in a browser', () => {
  test('the guide leads through the first dish in the kitchen', async () => {
    const game = await start('chef');
    await goTo(game, 'chef_rule_view', ['close_btn', 'ok_btn', 'center_button']);
    await game.tapOn('ok_btn');
    expect(await game.followGuideTo('210071')).toHaveLength(6);
    expect(game.errors).toEqual([]);
  });

  test("a cup's board is played, and comes back after a reload", async () => {
    const game = await start('cup');
    const items = () => game.page.evaluate(() => window.game?.items?.() ?? {});
    await goTo(game, 'entrance_2026', ['close_btn', 'ok_btn', 'center_button']);
    await goTo(game, 'cup_intro_view', ['close_btn', 'ok_btn', 'items/board']);
    await game.closePopUps();
    const fresh = await items();
    const producer = await game.find('item_4_5');
    for (let taps = 0; taps < 3; taps++) await game.tap(producer);
    await game.page.waitForTimeout(2000);
    const played = await items();
    expect(played).not.toEqual(fresh);

    await game.page.reload();
    await game.ready();
    await goTo(game, 'item_4_5', ['close_btn', 'ok_btn', 'items/board']);
    await expect.poll(items, { timeout: 10_000 }).toEqual(played);
    expect(game.errors).toEqual([]);
  });
});
