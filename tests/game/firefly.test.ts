/*
 * Plays the firefly event against a test server, from the search for a match to the prize, and
 * checks its guides. A match goes from `WAITING` through `SEARCHING` to `MATCHING`, and `race`
 * takes a run that far. Tests then win by adding points with `tryAddMatchValue`, or let the match
 * end by moving `serverClock` ahead. Faults planned on the server break chosen requests until
 * `cancelPlanned` ends them. While a test waits for a promise of the game, `runUntilSettled` keeps
 * the game running, because the promise couldn't settle otherwise.
 */
import { setImmediate } from 'node:timers/promises';
import { expect, onTestFinished, test, vi } from 'vitest';
import { itemIdOf } from '../../content/tables/chain';
import { fullBottle, gift, tree } from '../../content/tables/main-chains';
import { Mailbox } from '../../src/activities/mail/mailbox';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import { popups } from '../../src/activities/popups/ports';
import { announceChangeAndDiscoveries } from '../../src/board/model/board-change';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemFactory } from '../../src/board/model/item-factory';
import type { ProduceItem } from '../../src/board/model/produce-item';
import { itemBorn } from '../../src/board/model/use-items';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { EventName } from '../../src/core/event-name';
import { attachDuringTest } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { clock, Label, stage, timers } from '../../src/engine';
import { ChefController } from '../../src/events/chef/chef-controller';
import { enterKitchenOrExplain } from '../../src/events/chef/chef-windows';
import { CupController } from '../../src/events/cup/cup-controller';
import { CupId } from '../../src/events/cup/cup-define';
import { startOrResumeCup } from '../../src/events/cup/cup-entrances';
import { STARTER_BOTTLE } from '../../src/events/firefly/bottles';
import { FireflyController } from '../../src/events/firefly/firefly-controller';
import { FireflyMatchStatus } from '../../src/events/firefly/firefly-define';
import {
  catchesForConsolation,
  FireflyMatchController,
} from '../../src/events/firefly/firefly-match-controller';
import { FireflyRuleViewController } from '../../src/events/firefly/firefly-windows';
import { fireflyHooks } from '../../src/events/firefly/ports';
import { isGuideDue, isGuideRunning, isLessonRunning } from '../../src/guide/guide-gates';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { StatusBarViewController } from '../../src/ui/status/status-bar-view-controller';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { mainBoard } from '../../tools/bot/board-snapshot';
import { fileFaults } from '../support/file-faults';
import { followGuide, markGuidesUnseen, openBoard } from '../support/play-by-touch';
import {
  serverClock,
  sleepInBackground,
  startGameWithRace,
  startWithEvent,
} from '../support/quiet-player';
import { runUntilSettled } from '../support/run-until-settled';
import { endGame } from './end-game';
import type { GameRun } from './start-game';

const { EnCode, EnMid } = pbMsg;
const { WAITING, SEARCHING, MATCHING } = FireflyMatchStatus;
const SCREEN = 'firefly_match_view';
/**
 * The request that `receiveReward` sends. Tests make it fail to see what becomes of a prize.
 */
const CLAIM = EnMid.MID_NC_RECEIVE_FIREFLY_FOREST_REWARD;

/**
 * These are functions, so that each use asks for the current object, even after a test has closed
 * and opened the game.
 */
const forest = () => FireflyController.instance;
const match = () => FireflyMatchController.instance;
const data = () => forest().fireflyData;
const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);

async function start(): Promise<GameRun> {
  const run = await startGameWithRace('firefly');
  // Three catches are enough for the game to offer a match. The test of the guides relies on this
  // as well: it sets 2 and catches one more to make the event's card appear.
  data().catchCount = 3;
  return run;
}

async function race(run: GameRun): Promise<void> {
  await runUntilSettled(run, match().matchBegin());
  // Lets the server's time jump by 10 seconds, so that the search finds a match without a real
  // wait.
  serverClock.skipped += 10;
  // Waits for the five rivals as well as for the status, because the tests go on to read the
  // standings in `matchData`.
  await run.runUntil(() => data().inMatching() && match().matchData.enemyRank.length === 5);
}

test('after a failed request to join a match, the game asks the server whether the player has joined', async () => {
  const run = await start();
  const id = EnMid.MID_NC_JOIN_FIREFLY_FOREST;
  // The order of the rows matters. A lost request never reaches the server, so the player is still
  // waiting. A lost reply means that the server has let the player join, so the search is on. In
  // the third row the server refuses the request, but the player's place from the second row still
  // exists, and after 10 more seconds it has become a match.
  for (const [fault, wait, status] of [
    [{ lost: 'request', times: 9 }, 0, WAITING],
    [{ lost: 'reply', times: 9 }, 0, SEARCHING],
    [{ code: EnCode.CODE_NET_BUSY }, 10, MATCHING],
  ] as const) {
    serverClock.skipped += wait;
    // Resets the status in the app alone, so that the expected status can only come from what the
    // server answers.
    data().updateMatchStatus(WAITING);
    run.server.faults?.planFault({ id, ...fault });
    await runUntilSettled(run, match().matchBegin());
    expect(data().matchStatus, JSON.stringify(fault)).toBe(status);
    // The fault may not have been used up, and what is left of it would disturb the next row.
    run.server.faults?.cancelPlanned();
  }
});

test('a win that the app could not upload before it was closed is paid in full, even a day after the event', async () => {
  const run = await start();
  await race(run);
  // Uploads the points for the consolation prize first. The server thus knows of some points, but
  // not of the win that follows.
  forest().tryAddMatchValue(catchesForConsolation());
  await runUntilSettled(run, PlayerManager.flush());
  // From here on no upload succeeds, so the winning points exist only in the app.
  run.server.faults.planFault({ id: EnMid.MID_NC_USER_SAVE_DATA, lost: 'request', times: 999 });
  forest().tryAddMatchValue(match().matchData.targetScore);
  PlayerManager.forceSync();
  await run.runUntil(() => match().checkGameOver() || match().getIsWin());
  // Moves the server's time a minute past the moment at which the run goes offline.
  serverClock.skipped += (forest().activity?.intervalToOffline() ?? 0) + 60;
  // The game has to end before the faults are cancelled. Otherwise it could still upload the win,
  // and the test would prove nothing.
  await endGame();
  run.server.faults.cancelPlanned();
  await run.open();
  const prizes = () => Mailbox.instance.mails.filter(({ id }) => !id.endsWith('welcome'));
  await run.runUntil(() => prizes().length > 0);
  // Waits a little longer, so that a second mail would have time to arrive and be noticed.
  run.screen.wait(5);
  const amounts = prizes().map(({ rewards }) => rewards.map(({ amount }) => amount));
  // The outer list stands for mails and the inner one for rewards, so this means a single mail
  // with two rewards. If the prize were paid twice, there would be a second inner list.
  expect(amounts).toEqual([[30, 2]]);
});

test('a player who tries to join a match without a network is not left in a search', async () => {
  const run = await start();
  // Both requests have to fail, because after a failed attempt to join, the game asks the server
  // about the match.
  for (const id of [EnMid.MID_NC_JOIN_FIREFLY_FOREST, EnMid.MID_NC_SEARCH_FIREFLY_FOREST_MATCH]) {
    run.server.faults?.planFault({ id, lost: 'request', times: 99 });
  }
  await runUntilSettled(run, match().matchBegin());
  expect(data().matchStatus).toBe(WAITING);
});

test("while a player searches for a match and the server doesn't reply, the board can still be used", async () => {
  const run = await start();
  onTestFinished(() => fileFaults.clear());
  await openBoard(run);
  await run.runUntilShown('search_btn');
  // The server falls silent only once the button is there, so that the board itself can still
  // load.
  fileFaults.set(DefaultBaseURL, 'silent');
  run.tapTwice('search_btn');
  run.screen.wait(2);
  // The search has to be visible in its own container, and the node `waiting` must not have
  // opened. Both values stand in one list, so a failure shows them together.
  expect([run.find('searchContainer') !== null, run.find('waiting')]).toEqual([true, null]);
});

test("a player who asks for another match sees the search, even if the event's card was below others", async () => {
  const run = await start();
  await run.restartWithEvents('firefly', 'balloon');
  // A `rewardCnt` of 1 means that one match has been finished and paid, so the next one is another
  // match and not the first.
  Object.assign(data(), { catchCount: 3, rewardCnt: 1 });
  await openBoard(run);
  await run.runUntilShown('event_pile');
  // Proves the starting point: with two events, the cards lie in a pile and the one for the
  // fireflies can't be seen.
  expect(run.find('firefly_entrance')).toBeNull();
  // Isn't awaited, because the search should be seen while it is still going on.
  void match().matchBegin(2);
  await run.runUntilShown('searchContainer');
});

test('the first match of a run is offered where the player can see it, even if other events are running', async () => {
  const run = await start();
  await run.restartWithEvents('firefly', 'balloon');
  // Without catches no match is offered, so the balloon's card is the one that appears first.
  data().catchCount = 0;
  await openBoard(run);
  await run.runUntilShown('balloon_entrance');
  data().catchCount = 3;
  // The count was written directly into the data, so the test has to announce by itself that a
  // match is now possible.
  EventManager.dispatch(EventName.FIREFLY_MATCH_VALID);
  await run.runUntilShown('search_btn');
});

test('if a request for the standings or a claim fails, the player keeps the match and its points', async () => {
  const run = await start();
  await race(run);
  forest().tryAddMatchValue(7);
  // Each pair holds the kind of request to break and a function that sends it. The function is
  // called later, once the fault has been planned.
  const poll = [
    EnMid.MID_NC_SEARCH_FIREFLY_FOREST_DATA,
    () => match().refreshOrRejoinMatch(true),
  ] as const;
  const claim = [CLAIM, () => match().receiveReward()] as const;
  for (const [[id, send], fault] of [
    [poll, { lost: 'request', times: 9 }],
    [poll, { lost: 'reply', times: 9 }],
    [poll, { code: EnCode.CODE_NET_BUSY }],
    [claim, { code: EnCode.CODE_INVALID_REWARD }],
    [claim, { lost: 'request', times: 9 }],
  ] as const) {
    // A claim needs a match that has been won. The expected status is `MATCHING` all the same, so
    // a failed claim must put the match back as it was, with its 7 points.
    if (id === CLAIM) data().updateMatchStatus(FireflyMatchStatus.WIN);
    run.server.faults?.planFault({ id, ...fault });
    await runUntilSettled<unknown>(run, send());
    expect([data().matchStatus, data().matchValue], JSON.stringify(fault)).toEqual([MATCHING, 7]);
    run.server.faults?.cancelPlanned();
  }
});

test('after the app was asleep, an open match screen shows the current standings at once', async () => {
  const run = await start();
  await race(run);
  // Waits until the first regular update is over and the game's clock follows the server's again.
  run.screen.wait(5);
  // Updates twice more before the score is noted, so that a later rise can't merely come from
  // standings that were out of date.
  for (let look = 0; look < 2; look++)
    await runUntilSettled(run, match().refreshOrRejoinMatch(true));
  const { enemyTeamScore } = match().matchData;
  sleepInBackground(run, 20 * 3600);
  const back = clock.time;
  await run.runUntil(() => match().matchData.enemyTeamScore > enemyTeamScore);
  // The new standings must arrive within two seconds of waking up, so the game can't leave them to
  // some later update.
  expect(clock.time - back).toBeLessThan(2);
});

test('if the reply about a prize is lost before the app is killed, the prize is paid once, and the next match starts from 0', async () => {
  const run = await start();
  await race(run);
  const before = diamonds();
  forest().tryAddMatchValue(match().matchData.targetScore);
  // The server receives the claim and pays, but the app never learns of it and has to report a
  // failure.
  run.server.faults?.planFault({ id: CLAIM, lost: 'reply', times: 99 });
  expect(await runUntilSettled(run, match().receiveReward())).toEqual({ isSucc: false, error: 0 });
  // Opens the game anew while the fault is still planned, which stands for an app that was killed
  // before any reply came through.
  await run.open();
  run.server.faults?.cancelPlanned();
  // The test doesn't touch the status itself: the game has to find out alone that the old match is
  // over.
  await run.runUntil(() => data().isMatchWaiting());
  await race(run);
  await runUntilSettled(run, PlayerManager.flush());
  await runUntilSettled(run, match().refreshOrRejoinMatch(true));
  // A second payment would give `before + 4`. The 0 shows that the points of the old match haven't
  // moved into the new one.
  expect([data().rewardCnt, data().matchValue, diamonds()]).toEqual([1, 0, before + 2]);
});

test('by touch, a player joins a match, plays it, sees the win on the board, claims the prize, and continues', async () => {
  const run = await start();
  const textOf = (path: string) => run.find(path)?.component(Label).string;
  await run.runUntilShown('entrance_1030');
  run.finger.tap('entrance_1030');
  await run.runUntilShown('join_btn');
  // Forgets errors about downloads that ended when the server was restarted.
  run.logged.length = 0;
  // Before a match begins, a tap on the treasure must do nothing, because its contents aren't
  // known.
  run.finger.tap('click_treasure');
  expect(data().isMatchWaiting()).toBe(true);
  // Stands for an eager player: two taps must still lead to just one search.
  run.tapTwice('invitation');
  await run.runUntilShown('searching');
  // Skips the time that the server needs to find a match, as `race` does.
  serverClock.skipped += 10;
  await run.runUntilShown('ours_firefly');
  run.finger.tap('collect_btn');
  await run.runUntilShown('firefly_entrance');
  await run.runUntil(() => !run.find(SCREEN));

  forest().tryAddMatchValue(12);
  // Compares with "at least", because the label shows the team's total and teammates may have
  // scored as well.
  expect(Number(textOf('selfTeamValueLabel'))).toBeGreaterThanOrEqual(12);
  const before = diamonds();
  // Without an `id`, the fault isn't bound to one kind of request, so the game is cut off from the
  // server altogether.
  run.server.faults?.planFault({ lost: 'request', times: 999 });
  forest().tryAddMatchValue(300);
  await runUntilSettled(run, timers.sleep(5));
  // Without the server, the prize can't be claimed, so the match's window must not interrupt the
  // player.
  expect(run.find(SCREEN)).toBeNull();
  run.server.faults?.cancelPlanned();
  // The game announces the winner only after it has received the final standings.
  await run.runUntil(() => run.find(`${SCREEN}/panel/hint`) ?? run.find('claim_btn'));
  // The points come to 12 + 300 = 312, so nothing scored during the failure was lost.
  expect(textOf('ours_firefly/banner/total')).toBe('312');
  await run.runUntilShown('firefly_receive_view');
  expect(textOf('my_score_label')).toBe('312');
  const counted = () => run.controller(StatusBarViewController).shownAmount(ResourceType.Diamond);
  // The status bar must still show the old amount while the prize is on display. It may only count
  // up to `before + 2` after the player has confirmed.
  expect(counted()).toBe(before);
  run.tapTwice('firefly_receive_view/panel/ok_btn');
  await run.runUntilShown('firefly_end_view');
  await run.runUntil(() => counted() === before + 2);
  run.tapTwice('firefly_end_view/panel/ok_btn');
  // The last button leads straight into the search for the next match, without another tap on the
  // event.
  await run.runUntil(() => data().isMatchSearching() && !run.find(SCREEN));
  expect([data().rewardCnt, data().matchValue, diamonds()]).toEqual([1, 0, before + 2]);
  expect(run.logged).toEqual([]);
});

test('a player who closes the match while its result is being shown is called back to it, but only once', async () => {
  const run = await start();
  await openBoard(run);
  await race(run);
  await run.runUntilShown(SCREEN);
  run.screen.wait(1);
  run.finger.tap('click_treasure');
  await run.runUntilShown('checker_view');
  // Three days later the match is over. The player has scored nothing, so this is a defeat.
  serverClock.skipped += 3 * 86_400;
  await run.runUntil(() => match().getIsGameOver());
  // The window with the possible prizes must not hide the result.
  await run.runUntil(() => !run.find('checker_view'));
  // The screen has to open twice: once because the match is over, and once more after the player
  // has closed it.
  for (const _ of ['at first', 'again']) {
    await run.runUntil(() => run.find(SCREEN));
    run.screen.wait(0.5);
    run.finger.tap(`${SCREEN}/panel/close_btn`);
    await run.runUntil(() => !run.find(SCREEN));
  }
  await runUntilSettled(run, timers.sleep(10));
  // The match must still be over at this point. If it had been settled meanwhile, a closed screen
  // would prove nothing.
  expect([run.find(SCREEN), match().getIsGameOver()]).toEqual([null, true]);
});

// The number says how many replies to the claim get lost. After two losses, the game's own repeats
// still get through. After four they are used up, and the player has to tap the claim button.
test.each([
  ['by itself', 2, async () => {}],
  [
    'at the next try',
    4,
    async (run: GameRun) => {
      await run.runUntilShown('claim_btn');
      run.tapTwice('claim_btn');
    },
  ],
])('a lost match ends %s if the reply to its claim was late', async (_, times, tryAgain) => {
  const run = await start();
  await openBoard(run);
  await race(run);
  // The server has already dealt with the first claim when its reply is lost, so each repeat asks
  // for something that has been paid.
  run.server.faults?.planFault({ id: CLAIM, lost: 'reply', times });
  const tips = vi.spyOn(TipsManager.instance, 'show');
  serverClock.skipped += 3 * 86_400;
  await tryAgain(run);
  await run.runUntilShown('firefly_end_view');
  // The player has done nothing wrong, so the game must not complain that the reward was paid
  // before.
  expect(tips).not.toHaveBeenCalledWith('reward_paid_before', expect.anything());
  run.tapTwice('firefly_end_view/panel/ok_btn');
  await run.runUntil(() => data().isMatchSearching() && !run.find(SCREEN));
});

test("the result of a match doesn't appear while the player is dragging an item, even if the reply to its claim was late", async () => {
  const run = await start();
  await openBoard(run);
  await race(run);
  run.server.faults?.planFault({ id: CLAIM, lost: 'reply', times: 3 });
  const tips = vi.spyOn(TipsManager.instance, 'show');
  serverClock.skipped += 3 * 86_400;
  // The error tip shows that the game's first attempts have failed. The player can now close the
  // screen, with the claim still open.
  await run.runUntil(() => tips.mock.calls.some(([text]) => text === 'UI_internet_error'));
  run.finger.tap(`${SCREEN}/panel/close_btn`);
  await run.runUntil(() => !run.find(SCREEN));
  // The finger stays down until `release`, so the drag lasts for the whole time in which the claim
  // succeeds.
  run.finger.press(stage.middle).moveBy(80, 0);
  // The claim is settled in the background during the drag. Only the window about it has to wait.
  await run.runUntil(() => data().rewardCnt === 1);
  run.screen.wait(1);
  expect(run.find('firefly_end_view')).toBeNull();
  run.finger.release();
  await run.runUntilShown('firefly_end_view');
});

test('a match that ends while the player is in a room shows its result when the board opens', async () => {
  const run = await start();
  // The board isn't opened here, unlike in the tests before, so the player is still in the room
  // when the match ends.
  await race(run);
  serverClock.skipped += 3 * 86_400;
  await run.runUntil(() => match().getIsGameOver());
  // Gives the screen ten seconds in which it could appear wrongly over the room.
  await runUntilSettled(run, timers.sleep(10));
  expect(run.find(SCREEN)).toBeNull();
  await openBoard(run);
  await run.runUntilShown(SCREEN);
});

test('the result of a match waits until the player has closed the rules', async () => {
  const run = await start();
  await openBoard(run);
  await race(run);
  await run.runUntilShown(SCREEN);
  run.screen.wait(1);
  run.finger.tap('rule_button');
  await run.runUntilShown('firefly_rule_view');
  // Wins the match while the rules cover its screen.
  forest().tryAddMatchValue(match().matchData.targetScore);
  await runUntilSettled(run, timers.sleep(20));
  expect(run.find('firefly_receive_view')).toBeNull();
  run.finger.tap('firefly_rule_view/panel/ok_btn');
  const closed = clock.time;
  await run.runUntil(() => !run.find('claim_btn'));
  // Once the rules are closed, the result must take over within a second, so that the claim button
  // is soon gone.
  expect(clock.time - closed).toBeLessThan(1);
  // The rules must not open over the result, either.
  run.finger.tap('rule_button');
  await run.runUntilShown('firefly_receive_view');
  expect(run.find('firefly_rule_view')).toBeNull();
});

test('the result of a match waits until the lesson about matches is over', async () => {
  const run = await start();
  // Without this the lesson would count as seen and wouldn't start when the match begins.
  markGuidesUnseen('FireflyMatchBeginChecker');
  await openBoard(run);
  await race(run);
  await run.runUntil(isLessonRunning);
  // Wins in the middle of the lesson. The result has 20 seconds to appear wrongly before the
  // lesson goes on.
  forest().tryAddMatchValue(match().matchData.targetScore);
  await runUntilSettled(run, timers.sleep(20));
  expect(run.find('firefly_receive_view')).toBeNull();
  await followGuide(run, 'FireflyMatchBeginChecker');
  await run.runUntilShown('firefly_receive_view');
});

test("a prize is shown even if the files of its own window can't be loaded", async () => {
  onTestFinished(() => fileFaults.clear());
  // The fault is set before the game starts, so that the window's files can't have been loaded
  // beforehand.
  fileFaults.set('firefly_window', 'lost');
  const run = await start();
  await openBoard(run);
  await race(run);
  forest().tryAddMatchValue(match().matchData.targetScore);
  await run.tapThroughRewards();
  // The prize has been claimed although its own window never opened, so the rewards were shown in
  // some other way.
  expect(data().rewardCnt).toBe(1);
});

test('if the event closes before a prize was claimed, a window says that it will arrive by mail', async () => {
  const run = await start();
  await race(run);
  forest().tryAddMatchValue(match().matchData.targetScore);
  expect(match().getIsWin()).toBe(true);
  // Moves the game's own clock to the moment at which the run closes, with the prize still
  // unclaimed.
  TickManager.syncLocalTime(TickManager.timestamp + forest().activity!.intervalToClose());
  await run.runUntilShown('firefly_close_view');
  run.finger.tap('firefly_close_view/panel/ok_btn');
  await run.runUntil(() => !run.find('firefly_close_view'));
});

// A claim that is merely slow still succeeds, so no mail is announced. A claim whose requests all
// get lost fails, and the prize is left for the mail.
test.each([
  [{ delay: 0.5 }, false],
  [{ lost: 'request', times: 99 }, true],
] as const)(
  'if the run closes during a claim with the network failure %o, the game says that the prize will arrive by mail: %s',
  async (fault, isMailed) => {
    const run = await start();
    await race(run);
    forest().tryAddMatchValue(match().matchData.targetScore);
    await runUntilSettled(run, PlayerManager.flush());
    run.server.faults?.planFault({ id: CLAIM, ...fault });
    const mailed = vi.fn();
    attachDuringTest(fireflyHooks.leftUnclaimed, mailed);
    const claim = match().receiveReward();
    // Lets the claim get under way before the clock moves, so that the run closes during the claim
    // and not before it.
    await setImmediate();
    TickManager.syncLocalTime(TickManager.timestamp + forest().activity!.intervalToClose());
    run.screen.wait(2);
    // The run has closed, but the outcome of the claim isn't known yet, so the game must not
    // announce a mail in either case.
    expect([forest().isActivityOpen, mailed.mock.calls.length]).toEqual([false, 0]);
    expect(await runUntilSettled(run, claim)).toMatchObject({ isSucc: !isMailed });
    // `Number` turns the flag into the expected count of calls: 0 or 1. Two messages about the
    // same prize would fail as well.
    expect(mailed.mock.calls.length).toBe(Number(isMailed));
  },
);

test('guides explain a firefly that finds its bottle full, a swarm, and the first match', async () => {
  const run = await startWithEvent('firefly', 16);
  onTestFinished(() => run.close());
  // Marks the bottle of the event as sent, because the test puts its own bottle on the board.
  data().hadSendBottle = true;
  const board = mainBoard();
  // Takes the first two empty cells, one for a producer and one for a bottle.
  const [producer, bottle] = board.gameBoard.boardGrids.filter(({ isEmpty }) => isEmpty) as [
    GameBoardGrid,
    GameBoardGrid,
  ];
  producer.item = ItemFactory.createItem(itemIdOf(tree, 5));
  bottle.item = ItemFactory.createItem('10285');
  // The items were written directly into the cells, so the change has to be announced by hand.
  announceChangeAndDiscoveries(board);
  await openBoard(run);
  await run.runUntilShown('firefly_icon');
  markGuidesUnseen(
    'FireflyCatchWithFullBottleChecker',
    'FireflyMatchAppearChecker',
    'FireflyEventAppearChecker',
  );
  // Produces until the count of catches differs from the one noted at the start, because not every
  // item brings a firefly.
  const catchOne = () => {
    for (const { catchCount } = data(); data().catchCount === catchCount; ) {
      // Removes the new items at once, so that the board can't fill up however many attempts are
      // needed.
      for (const { putGrid } of itemBorn(board, producer).puts) if (putGrid) putGrid.item = null;
    }
  };

  catchOne();
  await followGuide(run, 'FireflyCatchWithFullBottleChecker');
  // A swarm only appears at a producer that is resting.
  (producer.item as ProduceItem).produceCount = 5;
  forest().swarm.triggerEvent();
  await followGuide(run, 'FireflyEventAppearChecker');

  // The event's card appears behind a window. Its guide has to wait until that window is closed.
  Object.assign(data(), { catchCount: 2, hadGift: false });
  // Raises the catches from 2 to 3, which makes the event's card appear.
  catchOne();
  run.controller(FireflyRuleViewController).showView(undefined);
  await run.runUntilShown('firefly_rule_view');
  await run.runUntilShown('firefly_entrance');
  // The card is there and the rules are still open. In these three seconds the guide would have
  // the chance to start too early.
  run.screen.wait(3);
  run.finger.tap('firefly_rule_view/panel/ok_btn');
  await followGuide(run, 'FireflyMatchAppearChecker');
  // The guide leads the player into the search, so at its end the match must no longer be waiting.
  await run.runUntil(() => !data().isMatchWaiting());

  // The hint to open the bottle has to wait until the board has room for its gifts.
  expect(isGuideDue('FireflyFullBottleClickChecker')).toBe(true);
  const free = board.gameBoard.boardGrids.filter(({ isEmpty }) => isEmpty);
  // Fills every free cell, so that the gifts from the bottle would have no place.
  for (const grid of free) grid.item = ItemFactory.createItem(itemIdOf(gift, 1));
  expect(isGuideDue('FireflyFullBottleClickChecker')).toBe(false);
  for (const grid of free) grid.item = null;

  // The event's first window may have delayed these lessons. If the player has meanwhile done
  // something alone, the lesson about it must not appear.
  const lessons = [
    'FireflyBottleGetChecker',
    'FireflyCatchChecker',
    'FireflyBottleAchievedChecker',
  ] as const;
  markGuidesUnseen(...lessons);
  // Sets the catches and the bottle, and tells which of the three lessons would now be due.
  const dueAfter = (catchCount: number, bottleId: string) => {
    data().catchCount = catchCount;
    bottle.item = ItemFactory.createItem(bottleId);
    return lessons.filter(isGuideDue);
  };
  // With no catch, the lessons about the bottle and about catching are due. After one catch, only
  // the one about catching remains. With a full bottle after 5 catches, only the lesson about the
  // full bottle is left, and with the next bottle after 25 catches, none is.
  expect([
    dueAfter(0, STARTER_BOTTLE),
    dueAfter(1, STARTER_BOTTLE),
    dueAfter(5, itemIdOf(fullBottle, 1)),
    dueAfter(25, itemIdOf(fullBottle, 2)),
  ]).toEqual([lessons.slice(0, 2), [lessons[1]], [lessons[2]], []]);
  expect(run.logged).toEqual([]);
});

// Each row holds a name, a way to leave the main board, and a way to return to it. The cup is left
// through the tab bar and the kitchen through its back button, so both routes have to start the
// lesson.
test.each([
  [
    'a cup',
    () => void startOrResumeCup(CupId.SUMMER, TabStage.Board),
    () => Entry.require(TabBarManager).jumpToMainBoard(),
  ],
  ['the kitchen', enterKitchenOrExplain, (run: GameRun) => run.finger.tap('back_btn')],
])(
  'a player who returns from %s to the main board gets the lesson about the first bottle',
  async (_, goAway, comeBack) => {
    const run = await startWithEvent('firefly', 16);
    onTestFinished(() => run.close());
    await run.restartWithEvents('firefly', 'cup', 'chef');
    ChefController.instance.tryParticipateIn();
    // Marks the cup's rules as shown, so that their window doesn't stand in the way.
    CupController.instance.userCupData.getCupData(CupId.SUMMER)!.hadShowRule = true;
    await openBoard(run);
    data().catchCount = 0;
    goAway();
    // Both conditions are needed, because the current board may change while the curtain still
    // covers the screen.
    await run.runUntil(
      () => BoardController.curBoardType !== BoardType.MAIN && !run.find('curtain'),
    );
    const settled = clock.time + 1;
    await run.runUntil(() => clock.time >= settled);
    const free = mainBoard().gameBoard.boardGrids.find(({ isEmpty }) => isEmpty) as GameBoardGrid;
    // Puts the bottle on the main board while the player is elsewhere, so that only the return can
    // start the lesson.
    free.item = ItemFactory.createItem(STARTER_BOTTLE);
    markGuidesUnseen('FireflyBottleGetChecker');
    comeBack(run);
    await followGuide(run, 'FireflyBottleGetChecker');
  },
);

test('the first bottle and the first match are explained only after the window that introduces the event', async () => {
  // Besides the event, this start names two pop-ups, the ones whose order the test is about.
  const run = await startWithEvent('firefly', 16, 'FireflyRuleViewTask', 'FireflyMatchIntroTask');
  onTestFinished(() => run.close());
  await run.runUntilShown('firefly_rule_view');
  run.tapTwice('ok_btn');
  await openBoard(run);
  const free = mainBoard().gameBoard.boardGrids.find(({ isEmpty }) => isEmpty) as GameBoardGrid;
  free.item = ItemFactory.createItem(STARTER_BOTTLE);
  data().catchCount = 0;
  markGuidesUnseen('FireflyBottleGetChecker');
  // Asks about the lesson and the match's window together, because both have to follow the same
  // rule.
  const mayCome = () => [
    isGuideDue('FireflyBottleGetChecker'),
    popups.FireflyMatchIntroTask?.fits?.(),
  ];
  expect(mayCome()).toEqual([true, true]);
  // This window can be late if several events open at once, because some time must pass between two
  // pop-ups. The lessons have to wait for it.
  PlayerManager.instance.userData.activityData.runFlags = [];
  // Without its flags, the run counts as not yet introduced, so both have to wait again.
  expect(mayCome()).toEqual([false, false]);

  // The hint to open the bottle returns whenever the player pauses. Even so, the window that
  // introduces the event must appear in the end.
  free.item = ItemFactory.createItem(itemIdOf(fullBottle, 1));
  PopupJudge.request('FireflyRuleViewTask');
  // Waits for the hint first, so that the requested window really has a running guide to compete
  // with.
  await run.runUntil(isGuideRunning);
  // For two minutes nobody touches the screen, so the hint can come back again and again.
  run.screen.wait(120);
  await run.runUntilShown('firefly_rule_view');
  // The window and the hint must not be on the screen together, so the guide has to have given
  // way.
  expect(isGuideRunning()).toBe(false);
});
