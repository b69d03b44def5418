/*
 * Plays the Halloween contest against a simulated server and checks hammers, hits, prizes, lessons
 * and windows. Each test starts its own run and then acts either through the controller or through
 * taps on the screen. Long waits are made by adding seconds to `serverClock.skipped`, after which
 * the test lets the game run until the change has reached it. Contest state is read from the
 * controller's data, and what the player sees is read from the nodes of the window, so several
 * tests compare the two.
 */
import { expect, test, vi } from 'vitest';
import { ItemFactory } from '../../src/board/model/item-factory';
import type { MergeResult } from '../../src/board/model/merge-items';
import { MergeItemModel } from '../../src/config/models';
import { tunables } from '../../src/config/tunables';
import { TickManager } from '../../src/core/tick-manager';
import { clock, Label, timers, uiSound } from '../../src/engine';
import { HalloweenController } from '../../src/events/halloween/halloween-controller';
import { HalloweenStatus } from '../../src/events/halloween/halloween-define';
import { HalloweenActivityViewController } from '../../src/events/halloween/halloween-windows';
import { isGuideRunning } from '../../src/guide/guide-gates';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { rewardKinds } from '../../src/tasks/reward-kinds';
import { TaskRewardType } from '../../src/tasks/task-interface';
import { StatusBarViewController } from '../../src/ui/status/status-bar-view-controller';
import { mainBoard } from '../../tools/bot/board-snapshot';
import { followGuide, markGuidesUnseen, openBoard } from '../support/play-by-touch';
import { serverClock, startGameWithRace } from '../support/quiet-player';
import { runUntilSettled } from '../support/run-until-settled';
import type { GameRun } from './start-game';

const { EnCode, EnMid } = pbMsg;
const { FIGHTING, WAIT_FOR_MATCHING } = HalloweenStatus;
const SCREEN = 'halloween_activity_view';
/** Number of diamonds for the first place. */
const PRIZE = 2;

/**
 * These helpers look the instance up on each call instead of keeping it, so a test that reopens
 * the game doesn't go on reading an object from before the restart.
 */
const event = () => HalloweenController.instance;
const data = () => event().halloweenData;
const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);

const start = () => startGameWithRace('halloween');

/**
 * Joins the matching and returns once the contest's data has arrived, for which a positive
 * `maxCount` is the sign. It also serves to join again, after a pinata is finished or after the
 * game has forgotten its contest.
 */
async function enterContest(run: GameRun): Promise<void> {
  await runUntilSettled(run, event().requestJoinMatching());
  // Skipped only after the join request has settled, so that the ten seconds pass while the player
  // is already waiting for a match.
  serverClock.skipped += 10;
  await run.runUntil(() => data().maxCount > 0);
}

test('a hammer is earned after every 16 to 24 merges of higher items, until the player has 50', async () => {
  await start();
  const merge = (counts: boolean) => {
    const rows = MergeItemModel.modelsArray;
    // The comparison with 0 binds tighter than `===`, so this reads as `(butterflynum > 0) ===
    // counts`: `merge(true)` takes the first model with a positive number, `merge(false)` the
    // first without.
    const row = rows.find(({ butterflynum }) => butterflynum > 0 === counts);
    const newItem = ItemFactory.createItem(row?.id ?? '');
    // Only `newItem` is filled in, and the cast hides that. If `createActivityItem` comes to read
    // another field of the merge result, it will find `undefined` here.
    return event().createActivityItem({ newItem } as MergeResult);
  };
  // The array is evaluated from left to right, so the count of 6 is read before the first merge
  // that counts. That merge earns a hammer at once, which is why the gaps are measured from it.
  expect([merge(false), event().getResourceCount(), merge(true)]).toEqual([false, 6, true]);
  const gaps = new Set<number>();
  // `gap` is the number of merges since the last hammer. If the 20th merge pays, 20 is recorded,
  // `gap` becomes 0, and the loop's increment makes it 1 for the next merge. Going from 7 hammers
  // to 50 takes at most 43 × 24 = 1032 merges, so 1500 are enough to reach the limit.
  for (let merges = 0, gap = 1; merges < 1500; merges++, gap++) {
    if (!merge(true)) continue;
    gaps.add(gap);
    gap = 0;
  }
  expect([...gaps].filter((gap) => gap < 16 || gap > 24)).toEqual([]);
  // Nine gaps are possible from 16 to 24. Seeing more than four different ones shows that the gap
  // varies and isn't a fixed number within the range.
  expect([gaps.size > 4, event().getResourceCount()]).toEqual([true, 50]);
});

test('only the reply "not joined" ends the player\'s contest, and a late reply undoes no hit', async () => {
  const run = await start();
  await enterContest(run);
  // Sent before the two hits but awaited after them, so the reply arrives when the game is already
  // ahead of it. Taking over its hit count would set the player back.
  const late = event().requestHalloweenData();
  event().hitPumpkins();
  event().hitPumpkins();
  await runUntilSettled(run, late);
  expect([data().hitCount, data().remainCount, data().rank]).toEqual([2, 10, 1]);
  // Brings the server up to date with the two hits. The last check of this test depends on it,
  // because the hits are then read back from the server.
  await runUntilSettled(run, event().requestHitPinata());
  // Each row holds a fault, then the status and hit count expected after it. A lost request, a
  // lost reply and a busy server leave the contest as it was; only the explicit code resets it.
  // The faults that lose messages are planned nine times, so that repeated attempts fail too.
  for (const [fault, status, hits] of [
    [{ lost: 'request', times: 9 }, FIGHTING, 2],
    [{ lost: 'reply', times: 9 }, FIGHTING, 2],
    [{ code: EnCode.CODE_NET_BUSY }, FIGHTING, 2],
    [{ code: EnCode.CODE_ACTIVITY_NOT_JOIN }, WAIT_FOR_MATCHING, 0],
  ] as const) {
    run.server.faults?.planFault({ id: EnMid.MID_NC_HALLOWEEN_SEARCH_PINATA, ...fault });
    // The request reports `false` in all four cases, so the result alone can't tell a failure from
    // the end of the contest. The status and hit count checked next do.
    expect(await runUntilSettled(run, event().requestHalloweenData(false))).toBe(false);
    expect([data().status, data().hitCount], JSON.stringify(fault)).toEqual([status, hits]);
    // Removes what is left of the nine planned losses, which would otherwise spoil the next row or
    // the rejoining below.
    run.server.faults?.cancelPlanned();
  }
  // The server still has the contest and the player's hits.
  await enterContest(run);
  expect(data().hitCount).toBe(2);
});

/** Opens the event's window and its rules, and starts a contest behind them. */
async function enterBehindRules(): Promise<GameRun> {
  const run = await start();
  run.controller(HalloweenActivityViewController).showView();
  await run.runUntilShown(SCREEN);
  run.finger.tap('rule_btn');
  await run.runUntilShown('halloween_rule_view');
  await enterContest(run);
  return run;
}

test('the lesson about the first hit waits until the rules are closed', async () => {
  const run = await enterBehindRules();
  // The lesson is tried once a second, so three seconds cover several attempts that the open rules
  // must hold back.
  await runUntilSettled(run, timers.sleep(3));
  expect(isGuideRunning()).toBe(false);
  run.finger.tap('halloween_rule_view/panel/close_btn');
  await run.runUntil(isGuideRunning);
  // The event's own finger must not appear next to the lesson's finger, however long the player
  // hesitates.
  await runUntilSettled(run, timers.sleep(tunables.pinataHintDelay + 2));
  expect([isGuideRunning(), run.find('finger')]).toEqual([true, null]);
});

test('no lesson begins while the screen closes', async () => {
  const run = await start();
  await enterContest(run);
  const window = run.controller(HalloweenActivityViewController);
  // The screen tries to start the lesson once a second, 0.1 seconds after the second has begun. The
  // screen opens just after such a moment, and is still closing at the next one.
  await run.runUntil(() => Math.floor((TickManager.timeMS % 1000) / 100) === 2);
  window.showView();
  // Stops within the first 50 ms of the next second, before the attempt at 100 ms. The window
  // starts to close here, and the half second that follows carries the game past that attempt.
  await run.runUntil(() => TickManager.timeMS % 1000 < 50);
  window.hideView();
  run.screen.wait(0.5);
  expect(isGuideRunning()).toBe(false);
});

test('rivals continue to hit while the rules are open, but make no sound', async () => {
  const run = await enterBehindRules();
  // The spy is set only now, so the sounds of opening the two windows aren't counted.
  const sound = vi.spyOn(uiSound, 'play');
  serverClock.skipped += 1200;
  // The first child of `party` is the player's own figure, so index 1 is a rival. While the label
  // is missing, `Number(undefined)` is NaN, which isn't greater than 0, and the wait simply goes
  // on.
  const rival = () => run.find('party')?.children[1]?.find('figure/count/hits')?.component(Label);
  await run.runUntil(() => Number(rival()?.string) > 0);
  expect(sound.mock.calls).toEqual([]);
  sound.mockRestore();
});

test('a player who leaves before seeing the last hit is called back to the pinata, but only once', async () => {
  const run = await start();
  await openBoard(run);
  await enterContest(run);
  event().hitPumpkins();
  run.controller(HalloweenActivityViewController).showView();
  await run.runUntilShown(SCREEN);
  // Three days give the rivals time to finish the pinata, so the player gets a reward without
  // having made the last hit.
  serverClock.skipped += 3 * 86_400;
  await run.runUntil(() => event().hasReward());
  const close = async () => {
    run.finger.tap(`${SCREEN}/panel/close_btn`);
    await run.runUntil(() => !run.find(SCREEN));
  };
  await close();
  // Nothing is tapped between closing and this wait: the window has to come back by itself. After
  // the second close it must stay away for five seconds.
  await run.runUntilShown(SCREEN);
  await close();
  await runUntilSettled(run, timers.sleep(5));
  expect(run.find(SCREEN)).toBeNull();
});

test('if the run closes while a prize is unclaimed, a window says at once where the prize goes', async () => {
  const run = await start();
  await enterContest(run);
  event().addResourceCount(10);
  // The condition does the work: each pass makes a hit, until a hit is refused.
  while (event().hitPumpkins());
  run.controller(HalloweenActivityViewController).showView();
  await run.runUntilShown('claim_btn');
  // Goes five seconds past the end of the event, with the prize still unclaimed.
  serverClock.skipped += event().leftTime + 5;
  PlayerManager.forceSync();
  await run.runUntil(() => !run.find(SCREEN));
  const closed = clock.time;
  await run.runUntilShown('halloween_end_view');
  expect(clock.time - closed).toBeLessThan(10);
});

test('if the reply about the prizes is lost before the app is killed, they are paid once, and the next pinata starts without hits', async () => {
  const run = await start();
  await enterContest(run);
  const before = diamonds();
  event().addResourceCount(10);
  while (event().hitPumpkins());
  // The 6 hammers from the start and the 10 added make 16, and the 12 hits use up 12 of them. As 4
  // are left, the loop ended because the pinata broke, not for lack of hammers.
  expect([data().hitCount, event().getResourceCount()]).toEqual([12, 4]);
  const id = EnMid.MID_NC_RECEIVE_HALLOWEEN_REWARD;
  // With 99 losses planned, repeating the request can't get a reply through either. The server may
  // have paid while the game only sees a failure.
  run.server.faults?.planFault({ id, lost: 'reply', times: 99 });
  expect(await runUntilSettled(run, event().requestGetReward())).toEqual({ isSuccess: false });
  await run.open();
  // Cancelled only after the game has been reopened, so the replies are still being lost during
  // the restart.
  run.server.faults?.cancelPlanned();
  await run.runUntil(() => !event().isInContest);
  await enterContest(run);
  expect([diamonds(), data().joinCnt, data().hitCount]).toEqual([before + PRIZE, 1, 0]);
  expect(data().remainCount).toBe(data().maxCount);
});

test('by touch, a player joins, is overtaken, overtakes, breaks the pinata, and claims the prize with a double tap', async () => {
  const run = await start();
  const own = () => run.find('party')?.children[0];
  const ownHits = () => own()?.find('figure/count/hits')?.component(Label).string;
  const isFirst = () => own()?.find('figure/medals/medal_1')?.active;
  await run.runUntilShown('center_button');
  run.finger.tap('center_button');
  await run.runUntilShown('halloween_entrance');
  run.finger.tap('halloween_entrance/clickButton/stage/disc');
  await run.runUntilShown('join_btn');
  // Forgets errors about downloads that ended when the server was restarted.
  run.logged.length = 0;
  run.tapTwice('join_btn');
  await run.runUntilShown('searching');
  expect(data().record.startViewOpen).toBe(true);
  serverClock.skipped += 10;
  await run.runUntil(isFirst);
  serverClock.skipped += 1200;
  await run.runUntil(() => !isFirst());

  expect(isGuideRunning()).toBe(true);
  run.finger.tap('pinata_btn');
  // Waits for the tutorial's view to disappear as well, so that it can't catch the taps that
  // follow.
  await run.runUntil(
    () => data().hitCount === 1 && !isGuideRunning() && !run.find('tutorial_view'),
  );

  const before = diamonds();
  event().addResourceCount(10);
  while (!event().hasReward()) {
    const hits = data().hitCount;
    run.finger.tap('pinata_btn');
    // No frame is run between the tap and this check, so both the data and the number on screen
    // must change within the tap itself.
    expect([data().hitCount, ownHits()]).toEqual([hits + 1, String(hits + 1)]);
  }
  await run.runUntilShown('claim_btn');
  await run.runUntil(() => !run.find('mallet'));
  expect(isFirst()).toBe(true);
  run.tapTwice('claim_btn');
  await run.runUntilShown('halloween_reward_view');
  const counted = () => run.controller(StatusBarViewController).shownAmount(ResourceType.Diamond);
  // The diamonds are already the player's, but the status bar still shows the old amount. It
  // catches up after the reward window is confirmed, as the wait below checks.
  expect([diamonds(), counted(), data().joinCnt]).toEqual([before + PRIZE, before, 1]);
  await run.runUntilShown('ok_btn');
  run.finger.tap('ok_btn');
  await run.runUntil(() => counted() === before + PRIZE);
  await run.runUntilShown('join_btn');
  expect(run.find(SCREEN)).not.toBeNull();
  // The prizes of the next pinata may be larger, so the window doesn't show them yet.
  expect(run.find('prizes')?.children[1]?.find('unknown')?.active).toBe(true);
  expect(run.logged).toEqual([]);
});

test('a tap claims the present of a broken pinata, but not while the player is still hitting, and the next tap joins again', async () => {
  const run = await start();
  await enterContest(run);
  event().hitPumpkins();
  event().addResourceCount(10);
  run.controller(HalloweenActivityViewController).showView();
  await run.runUntilShown('hit_btn');
  const tap = (pause: number) => {
    run.finger.tap('pinata_btn');
    run.screen.wait(pause);
  };
  while (!event().hasReward()) tap(0.2);
  await run.runUntilShown('claim_btn');
  // Twelve taps, 0.2 seconds apart, go on for 2.4 seconds after the claim button has appeared.
  // They count as leftover hitting and must not open the reward.
  for (let taps = 0; taps < 12; taps++) tap(0.2);
  expect(run.find('halloween_reward_view')).toBeNull();
  // A pause of one second ends the series, so the next tap on the same pinata is taken as a claim.
  run.screen.wait(1);
  tap(0);
  await run.runUntilShown('halloween_reward_view');
  run.finger.tap('ok_btn');
  await run.runUntilShown('join_btn');
  tap(0);
  await run.runUntilShown('searching');
  run.screen.wait(1);
  run.finger.tap('hit_btn');
  run.screen.wait(0.05);
  // Looks 0.05 seconds after the tap, while the hint is still enlarged. If the hint is missing,
  // the value is `undefined` and the check fails too.
  expect(run.find('hint')?.scale).toBeGreaterThan(1);
});

test('the first hammer leads to the pinata, and so do 25 and 50 of them, but no other number', async () => {
  const run = await start();
  await openBoard(run);
  await run.runUntilShown('halloween_entrance');
  // Makes the row of order cards as long as it is at a higher level.
  run.find('bank_task_view')!.width += 800;
  markGuidesUnseen('HalloweenTaskChecker', 'HalloweenViewChecker');
  run.logged.length = 0;
  // Pays hammers as the reward of an order does, starting from a point on the board, because the
  // lessons and the scrolling belong to that way of earning them.
  const earn = (count: number) =>
    rewardKinds[TaskRewardType.HalloweenHammer]?.pay(
      { type: TaskRewardType.HalloweenHammer, count },
      { board: mainBoard(), from: { x: 300, y: 500 }, given: [] },
    );
  const staysOnBoard = async () => {
    await runUntilSettled(run, timers.sleep(4));
    return !run.find(SCREEN);
  };

  earn(1);
  await followGuide(run, 'HalloweenTaskChecker');
  await followGuide(run, 'HalloweenViewChecker');
  await run.runUntilShown('searching');
  // The numbers are totals, not amounts to add: going from 26 to 50 pays 24 hammers at once. 24
  // and 26 check that the neighbours of 25 don't open the window.
  for (const [hammers, opens] of [
    [24, false],
    [25, true],
    [26, false],
    [50, true],
  ] as const) {
    // The window is open after the lessons and after the row with 25, so it has to be closed
    // before the next hammers are earned.
    if (run.find(SCREEN)) run.finger.tap(`${SCREEN}/panel/close_btn`);
    await run.runUntil(() => !run.find(SCREEN));
    // Scrolls the event's card off the screen. Earning hammers then scrolls back to it.
    const { y } = run.find('task_view')!.worldPosition;
    run.finger.drag({ x: 700, y }, { x: 50, y });
    await run.runUntil(() => !run.find('halloween_entrance'));
    earn(hammers - event().getResourceCount());
    expect(await staysOnBoard(), `${hammers} hammers`).toBe(!opens);
  }
  expect(run.logged).toEqual([]);
});
