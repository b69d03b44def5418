import { expect, test } from 'vitest';
import { appears, openContent } from '../../../tests/support/content-harness';
import { Entry } from '../../core/entry';
import { stage } from '../../engine';
import { TabRankHonorViewController } from './side-windows';

test('confetti of a window that was closed early does not hang in it the next time', async () => {
  const harness = await openContent();
  const window = Entry.require(TabRankHonorViewController);
  const flying = () => {
    const confetti = [...stage.root.walk()].find(({ name }) => name === 'confetti');
    return confetti?.children.filter(({ active, opacity }) => active && opacity > 0).length;
  };
  window.showView({ won: [] });
  await appears(harness, 'tab_rank_honor_view');
  expect(flying()).toBeGreaterThan(0);
  window.hideView();
  harness.screen.wait(5);
  window.showView({});
  await appears(harness, 'tab_rank_honor_view');
  expect(flying()).toBe(0);
  harness.close();
});
