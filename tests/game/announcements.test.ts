/*
 * Opens all events, lets the game interrupt the play again and again, and compares the
 * announcements with their order in `flows.OnlineInterval`. A watcher notes which popup the flow
 * is showing whenever a window opens, and closes that window a second later. Each turn moves the
 * clock beyond the pause, starts the flow and waits until it is idle.
 */
import { expect, onTestFinished, test } from 'vitest';
import { readScheduleNames } from '../../server/calendar';
import { flows, type PopupName } from '../../src/activities/popups/flows';
import { ViewAutoPopupFlow } from '../../src/activities/popups/view-auto-popup-flow';
import { Entry } from '../../src/core/entry';
import { clock, timers } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { ViewManager } from '../../src/ui';
import { ViewAction } from '../../src/ui/view-watchers';
import { GameRun } from './start-game';

/** Seconds after which the play may be interrupted again. */
const PAUSE = 121;

/** The dream is no event of the server's, and begins with a level. */
const announcements = flows.OnlineInterval.filter((name) =>
  /^(?!Dream).*(Rule|ActivityOpen|Start)/.test(name),
);

test('with all events open each announces itself once, though the player closes every window', async () => {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  await run.runEvents(...readScheduleNames('all'));
  PlayerManager.instance.userData.playerData.level = 40;
  const flow = ViewAutoPopupFlow.instance;
  const shown: (PopupName | null)[] = [];
  Entry.require(ViewManager).interpolate({
    // Windows that open while the flow shows nothing are left alone.
    canDealWithViewController: () => flow.showing !== null,
    executeWithViewAction(window, action) {
      if (action !== ViewAction.Show) return;
      shown.push(flow.showing);
      timers.delay(1, () => window.hideView());
    },
  });
  // Twice as many turns as announcements leave room for other popups, and for a second showing,
  // which would fail the comparison.
  for (let turn = 0; turn < 2 * announcements.length; turn++) {
    clock.step(PAUSE);
    flow.runOnlineIntervalProcess();
    await run.until(() => flow.isIdle);
  }
  const isAnnouncement = (name: PopupName | null) => announcements.some((one) => one === name);
  expect(shown.filter(isAnnouncement)).toEqual(announcements);
});
