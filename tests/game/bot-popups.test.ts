/*
 * Plays seven days by touch, each after a day's absence. A pop-up of the test's own is put into
 * the `popups` slot, so that one is due at any time. A day counts as passed if it was shown at
 * least twice and the judge shows nothing at the end. The ids of the runs that can be played are
 * collected over the week, to prove that more than seven were open.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { ActivityManager } from '../../src/activities/activity-manager';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import { popups } from '../../src/activities/popups/ports';
import { ShowViewTask } from '../../src/activities/popups/show-view-task';

import { Entry } from '../../src/core/entry';
import { overrideSlot } from '../../src/core/port';
import { PlayerManager } from '../../src/player/player-manager';
import { LevelInfoViewController } from '../../src/ui/level/level-info-view-controller';
import { Session } from '../../tools/bot/session';
import { TouchDriver } from '../../tools/bot/touch-driver';

const DAY = 86_400;

test('by touch, the bot gets past every pop-up of a week, even in the middle of a move', async () => {
  const session = new Session({ seed: 5, driver: TouchDriver });
  onTestFinished(() => session.end());
  await session.begin();
  // The player has the level at which live events open, and is past the first guide.
  Object.assign(PlayerManager.instance.userData.playerData, { level: 10, noviceGuideOver: true });
  PlayerManager.forceSync();
  session.books.open();
  const runs = new Set<number>();
  // A spy without a replacement still calls the real `execute`, so the pop-ups open as usual.
  const opened = vi.spyOn(ShowViewTask.prototype, 'execute');
  onTestFinished(() => opened.mockRestore());

  for (let day = 0; day < 7; day++) {
    await session.closeAndReopenAfter(DAY);
    let shown = 0;
    // Adds a pop-up of the test's own, which opens as often as the game allows.
    const restore = overrideSlot(popups, {
      QqSubscribeViewTask: new ShowViewTask(LevelInfoViewController, {
        urgency: 'owed',
        isDue: () => true,
        onShown: () => shown++,
      }),
    });
    const end = session.secondsPlayed + 1800;
    await session.playUntil(() => shown >= 2 || session.secondsPlayed > end);
    // The wait can end while a window is still open, and `showing` has to be null below, so the
    // driver deals with open windows first.
    await session.driver.handleOpenWindows();
    // Comes before the checks, so that a failed check doesn't leave the test's pop-up in the slot.
    restore();
    expect([shown >= 2, Entry.require(PopupJudge).showing]).toEqual([true, null]);
    for (const run of ActivityManager.instance.getAllActivities()) {
      if (run.isOpenCanPlay()) runs.add(run.id);
    }
  }
  expect(runs.size).toBeGreaterThan(7);
  expect(opened).toHaveBeenCalled();
});
