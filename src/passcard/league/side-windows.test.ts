/*
 * Tests the window of titles inside the started game. Both tests open the same window more than
 * once, so they also cover what one opening leaves behind for the next.
 */
import { expect, test } from 'vitest';
import {
  isOnScreen,
  startAllFeatures,
  waitUntilSeen,
} from '../../../tests/support/content-harness';
import { Entry } from '../../core/entry';
import { stage } from '../../engine';
import { League } from './league';
import { TabRankHonorViewController } from './side-windows';

test("confetti of a window that was closed early isn't left over when the window opens again", async () => {
  const harness = await startAllFeatures();
  const window = Entry.require(TabRankHonorViewController);
  // Counts the pieces that can be seen. The result is undefined if there is no confetti node at
  // all, so neither expectation below can pass by accident.
  const flying = () => {
    const confetti = [...stage.root.walk()].find(({ name }) => name === 'confetti');
    return confetti?.children.filter(({ active, opacity }) => active && opacity > 0).length;
  };
  // An empty `won` is enough for confetti, because the view checks only whether the option is
  // present.
  window.showView({ won: [] });
  await waitUntilSeen(harness, 'tab_rank_honor_view');
  expect(flying()).toBeGreaterThan(0);
  window.hideView();
  harness.screen.wait(5);
  // Without `won`, this opening throws nothing itself, so a visible piece could only come from the
  // first one.
  window.showView({});
  await waitUntilSeen(harness, 'tab_rank_honor_view');
  expect(flying()).toBe(0);
  harness.destroy();
});

test("the title of a city isn't offered to players whose province has no cities", async () => {
  const harness = await startAllFeatures();
  const window = Entry.require(TabRankHonorViewController);
  const promised = [];
  // The first pair has a city. In the second, a province with city 0 means that the province has
  // none.
  for (const [ProvinceId, CityId] of [
    [330_000, 330_100],
    [110_000, 0],
  ]) {
    Object.assign(League.instance, { ProvinceId, CityId });
    window.showView({});
    await waitUntilSeen(harness, 'tab_rank_honor_view');
    promised.push(isOnScreen('city'));
    window.hideView();
    harness.screen.wait(1);
  }
  harness.destroy();
  // Compared after the harness is destroyed, so a mismatch here can't skip the cleanup.
  expect(promised).toEqual([true, false]);
});
