/*
 * Tests the rankings of events: when prizes arrive, how the player gets them, and how the
 * ranking's window copes with a bad connection. The tests write points straight into the pass,
 * because earning them would take long. They then let a day or a whole run pass, either by a
 * restart or by a jump in time while the app is hidden, and watch `rankBalance`, the list of
 * prizes that still wait. The tests with a `Session` let the bot play, while the last two tap
 * through the window in a `GameRun`.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { TipsManager } from '../../src/core/tips-manager';
import { clock, Label, ListView, ScrollView } from '../../src/engine';
import { CupController } from '../../src/events/cup/cup-controller';
import { CupId } from '../../src/events/cup/cup-define';
import { checkerNames } from '../../src/guide/guide-defines';
import { isLessonRunningOrDue } from '../../src/guide/guide-gates';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { RankDay } from '../../src/passcard/rank/event-ranking';
import { rankWindowOf } from '../../src/passcard/rank/rank-view-controllers';
import { rankingOf } from '../../src/passcard/rank/ranking-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { pbMsg } from '../../src/protocol/messages';
import { PLButton } from '../../src/ui';
import { Session } from '../../tools/bot/session';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { visibleNode } from '../../tools/bot/visible-nodes';
import { startSessionWithEvents } from '../support/event-runs';
import { fileFaults } from '../support/file-faults';
import { allowOnlyPopups } from '../support/quiet-player';
import { passSeconds } from '../support/shopper';
import { GameRun } from './start-game';

const { RANK_TYPE_DAY, RANK_TYPE_GROUP } = pbMsg.EnRankType;
const DAY = 86_400;

/**
 * Puts the player in first place and marks the guides as seen. Then restarts the books (the bot's
 * own account), so that they accept the points that nobody has earned.
 */
async function reachFirstPlace(session: Session): Promise<void> {
  const { playerData } = PlayerManager.instance.userData;
  // Raises the level to at least 10 but never lowers it: 3 becomes 10, and 12 stays 12.
  playerData.level = Math.max(playerData.level, 10);
  // Copies the list, so that later changes to the player's finished guides can't alter the shared
  // `checkerNames`.
  playerData.finishGuide = [...checkerNames];
  const record = passOf('rose').passCardData as pbMsg.PassCardData;
  // Adds to the points instead of setting them, because the test with two absences calls this
  // function again with the same pass.
  record.exp += 5000;
  PlayerManager.sync();
  session.books.open();
  // Lets two more minutes of play pass, so that the new points can reach the ranking before the
  // caller closes the app.
  const end = session.secondsPlayed + 120;
  await session.playUntil(() => session.secondsPlayed > end);
}

test('despite simulated failures, the bot receives the prizes for two days and for its group once each', async () => {
  const session = new Session({ seed: 5, faults: true, events: ['rose'] });
  // The cleanup is registered before `begin`, so the session also ends if its start fails.
  onTestFinished(() => session.end());
  await session.begin();
  const waiting = () => rankingOf('rose').rankBalance.map(({ rankType }) => rankType);
  // One day away brings the prize of the day. Four days away bring the prize of the group as well,
  // but still only one for a day, since the player scored on only one of them.
  for (const [away, settled] of [
    [DAY, [RANK_TYPE_DAY]],
    [4 * DAY, [RANK_TYPE_DAY, RANK_TYPE_GROUP]],
  ] as const) {
    await reachFirstPlace(session);
    await session.closeAndReopenAfter(away);
    expect(waiting()).toEqual(settled);
    // The bot goes on until it has claimed everything. The second round therefore begins with an
    // empty list, and its expected prizes can't be remains of the first.
    await session.playUntil(() => waiting().length === 0);
  }
  // The new phone must not bring back prizes that have been claimed already.
  await session.checkMoveToNewPhone();
  expect(waiting()).toEqual([]);
});

test("by touch, the next start shows the prize, and the event's button opens the ranking", async () => {
  const session = new Session({ seed: 3, driver: TouchDriver, events: ['rose'] });
  onTestFinished(() => session.end());
  await session.begin();
  await session.playUntil(() => PlayerManager.instance.userData.level > 1);
  await reachFirstPlace(session);
  // `isFirstShow` turns false once the rules have been seen, so this waits until the bot has found
  // its way into the ranking by touch.
  await session.playUntil(() => !rankingOf('rose').isFirstShow);
  // The next start may show the guide to a new tab, and then it shows no pop-ups. So the guide gets
  // a start of its own, before the one that must show the prize.
  await session.closeAndReopenAfter(60);
  await session.playUntil(() => !isLessonRunningOrDue());
  await session.closeAndReopenAfter(DAY);
  // Limits the wait. If the prize is never claimed, play stops after two minutes and the
  // expectation below fails, instead of the bot playing on.
  const end = session.secondsPlayed + 120;
  await session.playUntil(
    () => rankingOf('rose').rankBalance.length === 0 || session.secondsPlayed > end,
  );
  // Restarts once more to prove that a claimed prize doesn't appear a second time.
  await session.closeAndReopenAfter(60);
  expect([rankingOf('rose').rankBalance, Boolean(visibleNode('rank_award_view'))]).toEqual([
    [],
    false,
  ]);
});

test('a ranking that stays open overnight shows the new day, and the prize arrives without a restart', async () => {
  const session = await startSessionWithEvents({ seed: 3, driver: TouchDriver, events: ['rose'] });
  PlayerManager.instance.userData.playerData.finishGuide = [...checkerNames];
  // Sets the points instead of adding to them, so that the window must show exactly 500.
  (passOf('rose').passCardData as pbMsg.PassCardData).exp = 500;
  const list = rankWindowOf('rose');
  const today = () => rankingOf('rose').getRankData(RANK_TYPE_DAY, RankDay.Today);
  // With the rules marked as seen, the next call opens the ranking itself and not the rules.
  rankingOf('rose').markRulesSeen();
  list.tryShowRankView();
  await passSeconds(session, 5);
  expect(today().data?.selfValue).toBe(500);
  // The order matters: time has to jump while the app is hidden, so that the game meets the new
  // day on waking up, with the window still open.
  session.driver.hide();
  session.world.skipTime(DAY);
  session.driver.show();
  await passSeconds(session, 10);
  // The 500 points belong to the day before, so the list of today has to start again from 0.
  expect([list.isViewVisible, today().data?.selfValue]).toEqual([true, 0]);
  list.hideView();
  // Nobody has earned the 500 points, so the books start afresh before the bot plays on and claims
  // the prize.
  session.books.open();
  expect(rankingOf('rose').rankBalance).toHaveLength(1);
  await session.playUntil(() => rankingOf('rose').rankBalance.length === 0);
});

test('a prize that arrives while the previous one is still shown appears after it', async () => {
  const session = await startSessionWithEvents({ seed: 3, driver: TouchDriver, events: ['rose'] });
  // `allowOnlyPopups` is called at once, and the function that it returns runs when the test has
  // finished.
  onTestFinished(allowOnlyPopups());
  PlayerManager.instance.userData.playerData.finishGuide = [...checkerNames];
  // Scores 500 points, gives the game 5 seconds to report them, sleeps for a day, and then leaves
  // 30 seconds for the prize to arrive and its window to open.
  const playOneDay = async () => {
    (passOf('rose').passCardData as pbMsg.PassCardData).exp += 500;
    PlayerManager.forceSync();
    await passSeconds(session, 5);
    session.driver.hide();
    session.world.skipTime(DAY);
    session.driver.show();
    await passSeconds(session, 30);
  };
  await playOneDay();
  expect(visibleNode('rank_award_view')).toBeTruthy();
  // Nobody has claimed the first prize yet, so its window is still open when the second prize
  // arrives.
  await playOneDay();
  // Keeps the array itself and reads it again after each claim. This works only as long as the
  // ranking removes prizes from this same array instead of replacing it.
  const waiting = rankingOf('rose').rankBalance;
  // Two prizes wait at first: one claim leaves 1, the next leaves 0. If the second window didn't
  // open, there would be no button to press, and the length would stay at 1.
  for (const left of [1, 0]) {
    visibleNode('claim_btn')?.component(PLButton).onTouchEnd?.();
    await passSeconds(session, 5);
    expect(waiting).toHaveLength(left);
  }
});

test('a phone that wakes up offline gets the prize of the previous day as soon as it is online', async () => {
  const session = await startSessionWithEvents({ seed: 3, driver: TouchDriver, events: ['rose'] });
  (passOf('rose').passCardData as pbMsg.PassCardData).exp = 500;
  PlayerManager.forceSync();
  await passSeconds(session, 30);
  session.driver.hide();
  session.world.skipTime(DAY);
  // This clock counts in milliseconds, so the network is away for a minute. The check after 50
  // seconds falls into that minute, and the one after 150 seconds comes well after it. The limit
  // is set after the jump in time and before the app is shown, so that it wakes up offline.
  session.phone.offlineUntil = session.world.now + 60_000;
  session.driver.show();
  await passSeconds(session, 50);
  expect(rankingOf('rose').rankBalance).toEqual([]);
  await passSeconds(session, 100);
  expect(rankingOf('rose').rankBalance).toHaveLength(1);
});

test('the ranking counts all points of a new cup, even those of a first day without a network', async () => {
  const session = await startSessionWithEvents({ seed: 3, events: ['cup'], keepsBooks: false }, 20);
  // Starts and selects the cup before it adds points, because the points have to go to the pass of
  // the current cup.
  const play = (points: number) => {
    const cups = CupController.instance;
    cups.startCupActivity(CupId.SUMMER);
    cups.switchCupAndSettle(CupId.SUMMER);
    passOf('cup').addExpAndUplevel(points);
  };
  play(400);
  await passSeconds(session, 30);
  // Comes back a minute after the run has gone offline, so that the next `play` starts a new cup.
  await session.closeAndReopenAfter(60 + (rankingOf('cup').activity?.intervalToOffline() ?? 0));
  await passSeconds(session, 30);
  session.phone.offlineUntil = session.world.now + 60_000;
  play(450);
  // The network returns after 60 of these 120 seconds, which leaves a minute to report the points
  // scored offline.
  await passSeconds(session, 120);
  // The reply isn't awaited here, because it can only arrive while the session goes on, which the
  // next line sees to.
  void rankingOf('cup').requestRankData(RANK_TYPE_DAY, RankDay.Today);
  await passSeconds(session, 2);
  const { data } = rankingOf('cup').getRankData(RANK_TYPE_DAY, RankDay.Today);
  // The number tells the errors apart: 850 would include the points of the previous cup, and a
  // smaller number would have lost points of the first day.
  expect(data?.selfValue).toBe(450);
});

test('the ranking can be scrolled to its end, and the choice of a group can be repeated after a network failure', async () => {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  await run.restartWithEvents('rose');
  // Counts 0 rows while the list isn't on the screen, so the conditions below can be asked at any
  // time.
  const rows = () => run.find('rank_rows')?.component(ListView).numItems ?? 0;
  const note = () => run.find('list_note')?.component(Label).string;
  // Waits for the node before it taps, and then for the effect, so that the steps can't overtake
  // one another.
  const tap = async (path: string, done: () => unknown) => {
    await run.runUntilShown(path);
    run.tapTwice(path);
    await run.runUntil(done);
  };
  (passOf('rose').passCardData as pbMsg.PassCardData).exp = 9000;
  rankWindowOf('rose').tryShowRankView();

  // The first tap shows all steps of the rules, and the second one closes them.
  await tap('rank_rule_view/sheet/hint', () => !rankingOf('rose').isFirstShow);
  await tap('rank_rule_view/sheet/hint', () => !run.find('rank_rule_view'));
  await run.runUntil(() => rows() > 0);
  const pages = rankingOf('rose').getRankData(RANK_TYPE_DAY, 0);
  expect(pages.data).toMatchObject({ selfRank: 1, selfValue: 9000 });
  // Scrolls to the end again at each check, because the end moves further down whenever another
  // page has been loaded.
  await run.runUntil(() => {
    const scroll = run.find('rank_rows')?.component(ScrollView);
    scroll?.scrollTo({ y: scroll.maxOffset.y });
    return pages.isFullyLoaded;
  });
  expect(rows()).toBe(pages.data?.rankList.length);

  // The note names the group in Chinese: `第1组` is group 1, and `第7组` below is group 7, which the
  // player chooses with `group07`.
  await tap('group_tab', () => note()?.includes('第1组'));
  // Only the first request for the groups fails, and it must lead to a tip instead of the window.
  // The second tap reaches the real method and opens the window.
  vi.spyOn(rankingOf('rose'), 'requestRankGroup').mockResolvedValueOnce(null);
  await tap('refresh_btn', () => TipsManager.instance.isShowingTips);
  expect(run.find('slt_group_view')).toBeNull();
  await tap('refresh_btn', () => run.find('slt_group_view'));
  await tap('group07', () => true);
  // The server stops after the player has picked a group but before the choice is sent, so the
  // choice must not count as made.
  await run.stopServer();
  await tap('go_btn', () => run.find('tip_view') ?? run.logged.length > 0);
  expect(rankingOf('rose').hasSelectedGroup).toBe(false);
  await run.startServer();
  // Taps again for as long as the window is open, since an attempt right after the server's return
  // may still fail.
  await run.runUntil(() => {
    if (run.find('go_btn')) run.finger.tap('go_btn');
    return note()?.includes('第7组') && rows() > 0;
  });
  await run.runUntil(() => !run.find('refresh_btn'));
});

test('on a slow connection, the hourglass stays visible while the player changes from one list to another', async () => {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  await run.restartWithEvents('rose');
  rankWindowOf('rose').tryShowRankView();
  await run.runUntilShown('rank_rule_view/sheet/hint');
  // The rules need more than one tap, so this taps until they are gone. It also waits for the
  // rows, because the first list has to be complete before the connection becomes slow.
  await run.runUntil(() => {
    if (run.find('rank_rule_view')) run.finger.tap('rank_rule_view/sheet/hint');
    return !run.find('rank_rule_view') && run.find('rank_rows')?.component(ListView).numItems;
  });

  // The pattern matches any address, so from here on everything loads slowly.
  fileFaults.set(/./, { after: 3 });
  onTestFinished(() => fileFaults.clear());
  run.finger.tap('group_tab');
  await run.runUntil(() => run.find('rank_loading'));
  // Changes the list while the one for the group is still loading. The end of the first request
  // must not remove the hourglass that the second one needs.
  run.finger.tap('total_tab');
  const tapped = clock.time;
  // Waits only a tenth of a second, so that the change can take effect while the new list is still
  // on its way.
  await run.runUntil(() => clock.time > tapped + 0.1);
  expect(run.find('rank_loading')).not.toBeNull();
});
