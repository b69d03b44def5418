/*
 * Plays the workshop event through its shifts, their results, the rewards for sharing and the
 * early opening paid with diamonds. One test plays by touch from the start. The others set the
 * event's record directly and move its start times back, so that a shift is over without being
 * played. They then tap through the windows and compare balances, mostly to show that a second tap
 * or a change of time costs or pays nothing extra.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { ShareType } from '../../src/core/game-enum';
import { TickManager } from '../../src/core/tick-manager';
import { WorkshopController } from '../../src/events/workshop/workshop-controller';
import { WorkshopTaskOpenTipViewController } from '../../src/events/workshop/workshop-windows';
import { isGuideDue } from '../../src/guide/guide-gates';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import type { PlatformBase } from '../../src/platform/platform-base';
import { PlatformManager } from '../../src/platform/platform-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { startSessionWithEvents } from '../support/event-runs';
import { openBoard } from '../support/play-by-touch';
import { sleepInBackground, startGameWithRace, startWithEvent } from '../support/quiet-player';
import type { GameRun } from './start-game';

const event = () => WorkshopController.instance;
/**
 * Returns the live record of the event, so setting its fields in a test changes the running game.
 */
const record = () => event().workshopData.record;
/**
 * True while the view of the pass window exists. A window that was never opened has no view and
 * counts as not seen.
 */
const hasSeenPass = () => passWindowOf('workshop').view?.isValid() ?? false;
const balance = (type: ResourceType) => PlayerManager.instance.userResData.getResourceByType(type);

/**
 * Starts the game just after the fourth shift of a day, in which the player has delivered this many
 * orders.
 */
async function afterShift(orders: number): Promise<GameRun> {
  const run = await startWithEvent('workshop', 11);
  onTestFinished(() => run.close());
  run.finger.tap('items/board');
  event().participate();
  // Three shifts are counted as opened before the next one begins, which makes that one the
  // fourth.
  record().dayTaskOpenCount = 3;
  await run.runUntilShown('workshop_task_bottom');
  // Set once the shift is running, because a new shift starts with no delivered orders.
  record().taskCompleteTimes = orders;
  // Moves both times back by the same amount. The shift then looks as if it began long ago, and
  // ends without the test waiting for it.
  record().taskStartTime -= 925;
  record().taskLoadTime -= 925;
  await run.runUntil(() => !run.find('workshop_task_bottom'));
  return run;
}

test('by touch, a player joins, is guided into a shift, is paid after an absence, and sees the pass', async () => {
  const session = await startSessionWithEvents(
    { seed: 5, driver: TouchDriver, events: ['workshop'] },
    11,
  );
  // The limit of 500 seconds ends the play if the goal isn't reached, so the checks after it fail
  // instead of the test running on.
  const play = (isOver: () => boolean) =>
    session.playUntil(() => isOver() || session.secondsPlayed > 500);
  await play(() => record().taskCompleteTimes >= 4 && passOf('workshop').level > 1);
  // The goal was reached within the shift, and the guide has done its part.
  expect([event().inLoopTaskTime(), isGuideDue('WorkshopGuideChecker')]).toEqual([true, false]);
  // The window about the new level has to wait until the shift is over.
  expect(hasSeenPass()).toBe(false);

  await session.closeAndReopenAfter(900);
  await play(() => record().dayTaskOpenCount === 2);
  // The absence ended the first shift. The second one starts its count at 0 instead of keeping the
  // 4 or more orders from before.
  expect([record().dayTaskOpenCount, record().taskCompleteTimes]).toEqual([2, 0]);
  expect(hasSeenPass()).toBe(true);
});

test('the result of a shift appears again after the app was killed, and double taps pay the rewards for sharing and for its stages only once', async () => {
  const run = await afterShift(10);
  await run.runUntilShown('workshop_settle_view');
  // Opens the game again without closing the result, so the result has to come from the saved
  // record.
  await run.open();
  await run.runUntilShown('tab_bar');
  const platform = PlatformManager.instance.platform as PlatformBase;
  vi.spyOn(platform, 'enableShare').mockReturnValue(true);
  const share = vi.spyOn(platform, 'share').mockImplementation(() => {});
  run.finger.tap('items/board');
  await run.runUntilShown('ensure_btn');
  // Read before sharing, so the difference at the end covers the reward for sharing as well as
  // those of the stages.
  const energy = balance(ResourceType.Power);

  run.tapTwice('share_btn');
  await run.tapThroughRewards();
  const message = expect.objectContaining({ title: expect.stringContaining('10个订单') });
  // Two taps on the button, but one call. The title names the 10 orders that were set for the
  // shift.
  expect(share.mock.calls).toEqual([[message, ShareType.Workshop]]);
  expect(run.find('share_reward_container')).toBeNull();
  run.tapTwice('ensure_btn');
  await run.tapThroughRewards();
  // The rewards add up to 17. If the one of 3 were paid twice, the difference would be 20.
  expect([balance(ResourceType.Power) - energy, run.logged]).toEqual([10 + 3 + 4, []]);
});

test('if the event ends while the reward for sharing is shown, that window stays on top', async () => {
  const run = await afterShift(10);
  const pass = passOf('workshop');
  // Adds just enough points for level 2, so the pass has a new level to show once the way is free.
  pass.addExpAndUplevel(pass.levels.totalPointsToReach(2));
  const platform = PlatformManager.instance.platform as PlatformBase;
  vi.spyOn(platform, 'enableShare').mockReturnValue(true);
  vi.spyOn(platform, 'share').mockImplementation(() => {});
  await run.runUntilShown('share_btn');
  run.finger.tap('share_btn');
  await run.runUntilShown('reward_view');
  // Moves the game's time to the end of the event while the reward is still on the screen.
  TickManager.syncLocalTime(event().activity?.endOpenTime ?? 0);
  await run.runUntil(() => !run.find('workshop_settle_view'));
  await run.tapThroughRewards();
  // The pass must not have opened over the reward or right after it.
  expect(hasSeenPass()).toBe(false);
});

test('a double tap pays only once for opening the workshop early', async () => {
  const run = await afterShift(0);
  PlayerManager.instance.userResData.addResource(ResourceType.Diamond, 50);
  // Read after the 50 diamonds were added, so the difference below is the price alone.
  const diamonds = balance(ResourceType.Diamond);
  // The workshop's card and the one of its pass share a place in the row of order cards.
  await run.runUntilShown('event_pile');
  run.finger.tap('event_pile');
  await run.runUntilShown('tipClickOpen');
  run.tapTwice('workshop_task_wait_view');
  await run.runUntilShown('ensure_btn');
  run.tapTwice('ensure_btn');
  await run.runUntilShown('workshop_task_bottom');
  // The price is 10. A second payment would make the difference 20.
  expect([diamonds - balance(ResourceType.Diamond), run.logged]).toEqual([10, []]);
  expect(run.find('workshop_task_wait_view')).toBeNull();
});

test('a player who wakes the game while it offers an early opening does not pay for time that has already passed', async () => {
  const run = await startGameWithRace('workshop');
  await run.open();
  await openBoard(run);
  event().participate();
  record().dayTaskOpenCount = 3;
  // The start times can be moved back only once the shift has begun and set them.
  await run.runUntil(() => event().inLoopTaskTime());
  record().taskStartTime -= 925;
  record().taskLoadTime -= 925;
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Diamond, 50);
  await run.runUntil(() => event().canOpenShiftEarly);
  run.controller(WorkshopTaskOpenTipViewController).showView(undefined);
  await run.runUntilShown('ensure_btn');
  // The window stays open for an hour of sleep, after which the next shift is due anyway. The tap
  // below therefore confirms an offer that is out of date.
  sleepInBackground(run, 3600);
  run.finger.tap('ensure_btn');
  await run.runUntil(() => event().inLoopTaskTime());
  // The shift has opened, and all 50 diamonds are still there.
  expect(balance(ResourceType.Diamond)).toBe(50);
});
