import { expect, onTestFinished, test } from 'vitest';
import { ActivityManager } from '../../src/activities/activity-manager';
import { popups } from '../../src/activities/popups/ports';
import { ShowViewTask } from '../../src/activities/popups/show-view-task';
import { ViewAutoPopupFlow } from '../../src/activities/popups/view-auto-popup-flow';
import { override } from '../../src/core/port';
import { LevelInfoViewController } from '../../src/ui/level/level-info-view-controller';
import { Session } from '../../tools/bot/session';
import { TouchDriver } from '../../tools/bot/touch-driver';

const DAY = 86_400;

test('for a week the bot gets past every pop-up by touch, also in the middle of a move', async () => {
  const session = new Session({ seed: 5, driver: TouchDriver });
  onTestFinished(() => session.end());
  await session.begin();
  const runs = new Set<number>();

  for (let day = 0; day < 7; day++) {
    await session.comeBackAfter(DAY);
    let shown = 0;
    // Beside the game's own windows, one that comes at every turn of the loop.
    const restore = override(popups, {
      QqSubscribeViewTask: new ShowViewTask(LevelInfoViewController, {
        skipsGuideGates: true,
        isDue: () => true,
        onShown: () => shown++,
      }),
    });
    const end = session.played + 300;
    await session.playUntil(() => shown >= 2 || session.played > end);
    await session.driver.ready();
    restore();
    expect([shown >= 2, ViewAutoPopupFlow.instance.showing]).toEqual([true, null]);
    for (const run of ActivityManager.instance.getAllActivities()) {
      if (run.isOpenCanPlay()) runs.add(run.id);
    }
  }
  expect(runs.size).toBeGreaterThan(7);
}, 180_000);
