/*
 * Follows the weekly league from the player's side: places, settlement, rewards, titles, regions,
 * and the windows and red dot that announce a result. Most tests start a bot session, lift the
 * player with `reachFirstPlace`, and pass the end of the week either by reopening the app or by
 * hiding it while the world's time skips. They then read `League.instance` or look for visible
 * nodes. The last three drive a `GameRun` instead, where the test controls single windows, taps
 * and the server. Stars have to be added before the time jump, because they decide the result of
 * the week that ends.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { decodeMessage } from '../../server/messages/endpoint';
import { AssetsManager } from '../../src/core/assets/assets-manager';
import { Entry } from '../../src/core/entry';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { clock, Label, timers } from '../../src/engine';
import { GuideManager } from '../../src/guide/guide-manager';
import { League } from '../../src/passcard/league/league';
import { leagueDataChanged } from '../../src/passcard/league/ports';
import { citiesOf, provinces } from '../../src/passcard/league/regions';
import type { Settlement } from '../../src/passcard/league/settlements';
import {
  TabRankHonorViewController,
  TabRankRuleViewController,
  TabRankTipViewController,
} from '../../src/passcard/league/side-windows';
import { SETTLEMENT_TIME } from '../../src/passcard/rank/league-rules';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { reasonsAgainstPopups } from '../../src/rooms/screen-obstacles';
import { PLButton, RedDotManager, RedDotType } from '../../src/ui';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { TabViewController } from '../../src/ui/tabs/tab-view-controller';
import type { Fate } from '../../tools/bot/phone';
import { Session } from '../../tools/bot/session';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { visibleNode } from '../../tools/bot/visible-nodes';
import { startSessionWithEvents } from '../support/event-runs';
import { markGuidesSeen } from '../support/guided-player';
import { allowOnlyPopups, onlyPopups } from '../support/quiet-player';
import { passSeconds } from '../support/shopper';
import { GameRun } from './start-game';

const DAY = 86_400;
const WEEK = 7 * DAY;
const CLAIM = pbMsg.EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD;

/**
 * Gives the player the league's minimum level and enough stars for the first place, without
 * entering this in the bot's own account (its books).
 */
function reachFirstPlace(session: Session): void {
  const { userData, userResData } = PlayerManager.instance;
  // Raises a low level to 10, but doesn't lower a player who is already above it.
  userData.playerData.level = Math.max(userData.level, 10);
  userData.playerData.totalBornStar += 50_000;
  userResData.addResource(ResourceType.Coin, 1, { isNotShowAnimation: true });
  // This comes last, so that the books are opened on the values changed above.
  session.books.open();
}

test('the bot plays two weeks of the league despite simulated failures, and owns exactly what it should', async () => {
  const session = new Session({ seed: 5, faults: true });
  onTestFinished(() => session.end());
  await session.begin();
  // The first place in week one moves the player up, so the result of week one carries grade 1 and
  // that of week two carries grade 2.
  for (const grade of [1, 2]) {
    reachFirstPlace(session);
    await session.closeAndReopenAfter(WEEK);
    expect(League.instance.unclaimedWeeks).toMatchObject([{ rank: 1, activityParam: `${grade}` }]);
    // The reward has to be claimed within the round. Otherwise the next round would find two
    // unclaimed weeks, and the match against a list of one would fail.
    await session.playUntil(() => !League.instance.HasUnclaimed);
  }
  // Reopening once more shows that the claims last beyond the running game, and that neither week
  // is offered again.
  await session.closeAndReopenAfter(60);
  expect(League.instance.unclaimedWeeks).toEqual([]);
});

test("by touch, guides lead to the league's tab and rules, and a week is paid once", async () => {
  const session = new Session({ seed: 3, driver: TouchDriver });
  onTestFinished(() => session.end());
  await session.begin();
  await session.playUntil(() => PlayerManager.instance.userData.level > 1);
  reachFirstPlace(session);
  await session.closeAndReopenAfter(60);
  await session.playUntil(() => Boolean(visibleNode('tab_rank_view')));
  // The second condition ends the wait if the bot leaves the tab without opening the rules, so
  // that the next check fails instead of the wait going on.
  await session.playUntil(
    () => Boolean(visibleNode('tab_rank_rule_view')) || !visibleNode('tab_rank_view'),
  );
  expect(visibleNode('tab_rank_rule_view')).toBeTruthy();
  expect(GuideManager.instance.isGuideCheckerExecuted('ClickRankTabChecker')).toBe(true);

  await session.closeAndReopenAfter(WEEK);
  expect(RedDotManager.showFactor(RedDotType.TabRankReward)).toBe(true);
  await session.playUntil(() => !League.instance.HasUnclaimed);
  expect(RedDotManager.showFactor(RedDotType.TabRankReward)).toBe(false);

  // The league's page stays open while the app sleeps until the next result.
  reachFirstPlace(session);
  Entry.require(TabViewController).showViewController(TabStage.Rank);
  await passSeconds(session, 5);
  // Hiding keeps the page and its state, unlike `closeAndReopenAfter`, so this covers a week that
  // ends under an open page.
  session.driver.hide();
  session.world.skipTime(WEEK);
  session.driver.show();
  await passSeconds(session, 10);
  expect(visibleNode('tab_rank_reward_view')).toBeTruthy();
});

test('a reward that arrives after its claim has failed is not offered again', async () => {
  const session = await startSessionWithEvents({ seed: 3, events: ['league'] }, 12);
  reachFirstPlace(session);
  await session.closeAndReopenAfter(WEEK);
  // The first two claim requests see 2 and 1 and stay unanswered; a third would see 0 and get its
  // reply. Other requests don't count.
  let lost = 2;
  session.phone.fateOf = ({ form }) => {
    const isClaim = decodeMessage(form?.data ?? '')?.body?.mid === CLAIM;
    return isClaim && lost-- > 0 ? 'unanswered' : 'fine';
  };
  // The claim isn't awaited yet, because time has to pass before it can give up.
  const claim = League.instance.claimWeek(League.instance.unclaimedWeeks[0] as Settlement);
  await passSeconds(session, 20);
  // Both halves matter: the claim reports a failure because no answer came in time, yet the week
  // has left the list, so the player can't claim it twice.
  expect([await claim, League.instance.unclaimedWeeks]).toEqual(['failed', []]);
});

test("titles load even if the page had no network at first, and a late reply to an earlier request doesn't take off the title that the player wears", async () => {
  const session = await startSessionWithEvents(
    { seed: 3, driver: TouchDriver, events: ['league'] },
    12,
  );
  onTestFinished(allowOnlyPopups());
  reachFirstPlace(session);
  await session.closeAndReopenAfter(WEEK);
  const league = () => League.instance;
  // The function below reads this variable at each request, so assigning it later changes what
  // happens to the next request for titles.
  let fate: Fate = 'lost';
  session.phone.fateOf = ({ form }) => {
    const id = decodeMessage(form?.data ?? '')?.body?.mid;
    return id === pbMsg.EnMid.MID_NC_GET_RANK_TITLE ? fate : 'fine';
  };
  Entry.require(TabViewController).showViewController(TabStage.Rank);
  await passSeconds(session, 5);
  expect(league().rankTitles).toEqual([]);
  // No titles have been loaded, so opening the window while requests are still lost has to show
  // the player a tip.
  visibleNode('honor_btn')?.component(PLButton).onTouchEnd?.();
  await passSeconds(session, 1);
  expect(TipsManager.instance.isShowingTips).toBe(true);
  Entry.require(TabRankHonorViewController).hideView();
  await passSeconds(session, 1);
  fate = 'slow';
  visibleNode('honor_btn')?.component(PLButton).onTouchEnd?.();
  await passSeconds(session, 8);
  // With an empty list this line throws, so it also proves that the second opening has loaded the
  // titles.
  const [{ rankTitleId }] = league().rankTitles as [pbMsg.TitleInfo];
  // The list is requested before the title is changed, and its reply is slow. That reply can
  // therefore still describe a player without the title, and must not overwrite the newer choice.
  void league().requestHonor();
  void league().requestChangeHonor(rankTitleId);
  await passSeconds(session, 8);
  expect(league().wornTitle?.rankTitleId).toBe(rankTitleId);
});

test('a result that arrives while the previous one is still shown appears after it', async () => {
  const session = await startSessionWithEvents(
    { seed: 3, driver: TouchDriver, events: ['league'] },
    12,
  );
  reachFirstPlace(session);
  await session.closeAndReopenAfter(WEEK);
  Entry.require(TabViewController).showViewController(TabStage.Rank);
  // The new week needs stars of its own, so that it also ends with a result while the first one is
  // still unclaimed.
  reachFirstPlace(session);
  await passSeconds(session, 30);
  session.driver.hide();
  session.world.skipTime(WEEK);
  session.driver.show();
  await passSeconds(session, 10);
  expect(League.instance.unclaimedWeeks).toHaveLength(2);
  // The second tap works only if the next result has appeared after the first was taken. Without a
  // button the tap does nothing, one week remains, and the check for 0 fails.
  for (const left of [1, 0]) {
    visibleNode('take_btn')?.component(PLButton).onTouchEnd?.();
    await passSeconds(session, 5);
    expect(League.instance.unclaimedWeeks).toHaveLength(left);
  }
});

test('a result waits until the player has closed the window that is open', async () => {
  const session = await startSessionWithEvents(
    { seed: 3, driver: TouchDriver, events: ['league'] },
    12,
  );
  reachFirstPlace(session);
  Entry.require(TabViewController).showViewController(TabStage.Rank);
  await passSeconds(session, 5);
  expect(visibleNode('tab_rank_tip_view')).toBeTruthy();
  session.driver.hide();
  session.world.skipTime(WEEK);
  session.driver.show();
  await passSeconds(session, 10);
  // The result is already known here, so the missing reward window means that it is being held
  // back, not that the data is late.
  expect(League.instance.HasUnclaimed).toBe(true);
  expect(visibleNode('tab_rank_reward_view')).toBeFalsy();
  Entry.require(TabRankTipViewController).hideView();
  await passSeconds(session, 5);
  expect(visibleNode('tab_rank_reward_view')).toBeTruthy();
});

test("the league's first tip needs to be closed only once, even after the app was asleep for long", async () => {
  const session = await startSessionWithEvents(
    { seed: 3, driver: TouchDriver, events: ['league'] },
    12,
  );
  Entry.require(TabViewController).showViewController(TabStage.Rank);
  await passSeconds(session, 5);
  expect(visibleNode('tab_rank_tip_view')).toBeTruthy();
  session.driver.hide();
  // After these 20 minutes the tip is still open from before. If waking up opened another one,
  // closing a single window below would leave a tip visible.
  session.world.skipTime(1200);
  session.driver.show();
  await passSeconds(session, 10);
  Entry.require(TabRankTipViewController).hideView();
  await passSeconds(session, 5);
  expect(visibleNode('tab_rank_tip_view')).toBeFalsy();
});

test('a result is announced as soon as the page no longer says that the week is being settled', async () => {
  const session = await startSessionWithEvents(
    { seed: 3, driver: TouchDriver, events: ['league'] },
    12,
  );
  reachFirstPlace(session);
  const nextWeek = TickManager.weekStartTime() + WEEK;
  // `closeAndReopenAfter` takes a duration, so the current time is subtracted from the target. The
  // app opens 60 seconds before the settlement ends, and the 90 seconds below lead about 30
  // seconds past it.
  await session.closeAndReopenAfter(nextWeek + SETTLEMENT_TIME - 60 - TickManager.timestamp);
  expect(League.instance.HasUnclaimed).toBe(false);
  await passSeconds(session, 90);
  expect(League.instance.unclaimedWeeks).toHaveLength(1);
  expect(RedDotManager.showFactor(RedDotType.TabRankReward)).toBe(true);
});

test('the red dot of an earlier result disappears while the next week is being settled', async () => {
  const session = await startSessionWithEvents(
    { seed: 3, driver: TouchDriver, events: ['league'] },
    12,
  );
  reachFirstPlace(session);
  await session.closeAndReopenAfter(WEEK);
  // Opens the app 30 seconds before the week ends, so that the 60 seconds below cross into the
  // settlement.
  await session.closeAndReopenAfter(
    TickManager.weekStartTime() + WEEK - 30 - TickManager.timestamp,
  );
  // The list begins with the dot's current state, and each change of the league's data adds
  // another. The expected `[true, false]` therefore also means that exactly one such change occurs
  // in that minute.
  const dots: unknown[] = [RedDotManager.showFactor(RedDotType.TabRankReward)];
  const stop = leagueDataChanged.attach(() =>
    dots.push(RedDotManager.showFactor(RedDotType.TabRankReward)),
  );
  await passSeconds(session, 60);
  stop();
  expect(dots).toEqual([true, false]);
});

test("while a week is being settled, the page shows last week's grade until the server has sent the next one", async () => {
  const session = await startSessionWithEvents(
    { seed: 3, driver: TouchDriver, events: ['league'] },
    12,
  );
  reachFirstPlace(session);
  await session.closeAndReopenAfter(WEEK);
  // Fetches the new grade while the week is still running, before the app is reopened close to the
  // week's end.
  await League.instance.requestRegionInfo();
  await session.closeAndReopenAfter(
    TickManager.weekStartTime() + WEEK - 30 - TickManager.timestamp,
  );
  await League.instance.requestRegionInfo();
  // The grade is 2 because the player has won the first week. It has to stay 2 after the week's
  // end, until the server has sent another.
  expect(League.instance.shownGrade).toBe(2);
  await passSeconds(session, 60);
  expect(League.instance.shownGrade).toBe(2);
});

test('a page that wakes up offline on Monday shows the result as soon as it is online', async () => {
  const session = await startSessionWithEvents(
    { seed: 3, driver: TouchDriver, events: ['league'] },
    12,
  );
  markGuidesSeen();
  onTestFinished(allowOnlyPopups());
  reachFirstPlace(session);
  await passSeconds(session, 30);
  const sleep = async (seconds: number) => {
    session.driver.hide();
    session.world.skipTime(seconds);
    session.driver.show();
    await passSeconds(session, 20);
  };
  Entry.require(TabViewController).showViewController(TabStage.Rank);
  await passSeconds(session, 5);
  // The tip has to be closed first, because a result waits for as long as another window is open.
  Entry.require(TabRankTipViewController).hideView();
  // The first six days pass online and the seventh offline, so the page misses the moment when the
  // week changes.
  await sleep(6 * DAY);
  // Infinity keeps the phone offline however far the clock is moved; setting 0 later ends this at
  // once.
  session.phone.offlineUntil = Infinity;
  await sleep(DAY);
  expect(League.instance.HasUnclaimed).toBe(false);
  session.phone.offlineUntil = 0;
  // The page gets no tap or restart here, so it has to notice by itself that the network is back.
  await passSeconds(session, 100);
  expect(visibleNode('tab_rank_reward_view')).toBeTruthy();
});

test("a window that the league's page opens by itself does not appear in the room if the player leaves", async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  await run.restartWithEvents('league');
  await run.runUntilShown('tab_bar');
  const assets = AssetsManager.instance;
  // The original is bound before the spy replaces it. Calling `assets.loadPrefabAsync` inside the
  // mock would call the mock again without end.
  const load = assets.loadPrefabAsync.bind(assets);
  const isLate = (path: string) => path.endsWith('tab_rank_tip_view');
  const loading = vi.spyOn(assets, 'loadPrefabAsync').mockImplementation(async (path) => {
    if (isLate(path)) await timers.sleep(3);
    return load(path);
  });
  onTestFinished(() => loading.mockRestore());
  const tabs = run.controller(TabViewController);
  tabs.unlockBarItemAtIndex(TabStage.Rank);
  tabs.showViewController(TabStage.Rank);
  // The player may leave only after the window has begun to load. Leaving earlier would not test a
  // load that finishes in the wrong tab.
  await run.runUntil(() => loading.mock.calls.some(([path]) => isLate(path)));
  await run.runUntil(() => tabs.showViewController(TabStage.Room));
  // Six seconds outlast the three that the load is held back, so the window has had its chance to
  // appear in the room.
  const end = clock.time + 6;
  await run.runUntil(() => clock.time > end);
  expect(run.find('tab_rank_tip_view')).toBeNull();
  // Coming back must still show the tip: leaving the tab may only postpone it, not use it up.
  tabs.showViewController(TabStage.Rank);
  await run.runUntilShown('tab_rank_tip_view');
});

test("the rules mark no league as the player's before the server has sent it", async () => {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  await run.restartWithEvents('league');
  run.controller(TabRankRuleViewController).showView();
  await run.runUntilShown('tab_rank_rule_view');
  expect(run.find('own_grade')).toBeNull();
  // The mark is missing until this request is answered, and then has to appear in the window that
  // is already open.
  void League.instance.requestRegionInfo();
  await run.runUntil(() => run.find('own_grade'));
});

test("the league's page continues to work after a network failure, and after a week was settled", async () => {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  await run.restartWithEvents('league');
  // The player's level is too low for the league's tab, so that no offer pops up. The test opens
  // the tab itself.
  await run.runUntil(() => run.find('tab_bar'));
  run.controller(TabViewController).unlockBarItemAtIndex(TabStage.Rank);
  // Taps a node once it exists and nothing is `waiting`, then continues when `next` has appeared.
  // Naming a node that only the tap can bring up is what makes each step a check.
  const tap = async (path: string, next: string) => {
    await run.runUntil(() => run.find(path) && !run.find('waiting'));
    run.screen.wait(0.5);
    run.finger.tap(path);
    await run.runUntil(() => run.find(next));
  };
  await tap('items/rank', 'tab_rank_view');
  // No pop-up may open before the page's own windows.
  await run.runUntil(() => {
    // This runs at every poll, so the test fails even if pop-ups are allowed only for a moment
    // before the tip opens.
    expect(reasonsAgainstPopups()).not.toEqual([]);
    return run.find('tab_rank_tip_view');
  });
  await tap('ok_btn', 'rank_empty');
  await tap('tab_region', 'selectRegionPanel');
  // Picks a province that has cities, because the next taps need a city to choose.
  const province = provinces().find(({ id }) => citiesOf(id).length > 0)?.id ?? 0;
  const [city] = citiesOf(province);
  await tap(`region_${province}`, `region_${city?.id}`);
  await tap(`region_${city?.id}`, 'confirm');

  await run.stopServer();
  run.screen.wait(0.5);
  // `tap` isn't used here, because the test has to see `waiting` directly after the touch and no
  // new page follows while the server is down.
  run.finger.tap('confirm');
  expect(run.find('waiting')).toBeTruthy();
  await run.runUntil(() => !run.find('waiting'));
  // The failed request must leave the region unset, and the panel must stay usable, because the
  // same button is tapped again below.
  expect(League.instance.ProvinceId).toBe(0);
  await run.startServer();
  await tap('confirm', 'content/rank_item');
  expect(run.find('region_switch/city/off/face/label')?.component(Label).string).toBe(city?.name);

  await run.stopServer();
  await tap('tab_peak', 'rank_offline');
  await run.startServer();
  await tap('rank_retry_btn', 'content/rank_item');
  // The run began only this week, but last week's peak list isn't empty, because it counts all
  // stars that were ever earned.
  await tap('change_rank', 'tab_past_rank_view/panel/ranking');
  run.screen.wait(0.5);
  run.finger.tap('tab_past_rank_view/panel/close_btn');
  await run.runUntil(() => !run.find('tab_past_rank_view'));

  run.finger.tap('tab_week');
  // The league changes while the rows of the old list are still disappearing.
  leagueDataChanged.emit();
  // The old rows must still be there at this point, or the change of data would not have met a
  // list that is disappearing.
  expect(run.find('content/rank_item')).toBeTruthy();
  await run.runUntil(() => run.find('rank_empty'));
  const says = (name: string, words: string) => run.find(name)?.component(Label).string === words;
  // Sets the clock to five seconds before the settlement ends, counted from the start of the
  // current week. The page first has to show both settlement texts, and then drop both without
  // being reopened.
  TickManager.syncLocalTime(TickManager.weekStartTime() + WEEK + SETTLEMENT_TIME - 5);
  await run.runUntil(() => says('countdown', '结算中') && says('subheading', '上周榜单'));
  await run.runUntil(() => !says('countdown', '结算中') && !says('subheading', '上周榜单'));

  // It is Monday, so the region could be changed, but the player goes back instead.
  await tap('tab_region', 'change_region_btn');
  await tap('change_region_btn', 'selectRegionPanel');
  // Going back has to lead to the ranking with its region switch, although no new region was
  // chosen.
  await tap('region_back_btn', 'region_switch/province');
});
