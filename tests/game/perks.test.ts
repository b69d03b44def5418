import { expect, it, vi } from 'vitest';
import { featureButtons } from '../../src/activities/entrances/ports';
import { InviteViewController } from '../../src/activities/invite/invite-view-controller';
import { popups } from '../../src/activities/popups/ports';
import { boardPorts } from '../../src/board/view/ports';
import { ClientButtonType } from '../../src/core/button-types';
import { Entry } from '../../src/core/entry';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { clock } from '../../src/engine';
import { CircleTaskController } from '../../src/perks/club/circle-task-controller';
import { SubscribeViewController } from '../../src/perks/subscribe/subscribe-view-controller';
import { AuthorizeViewController } from '../../src/platform/authorize/authorize-view-controller';
import type { SubscribeCall } from '../../src/platform/hosts/mini-game/host';
import { PlatformManager } from '../../src/platform/platform-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { RedDotManager, RedDotType } from '../../src/ui';
import type { HostName } from '../../stand-ins';
import { markGuidesSeen } from '../support/guided-player';
import { PlatformRun } from './platform-run';

const { ADD_DESKTOP, ADD_SIGNS, DAILY_SHARE, SUBSCRIBE, SIDEBAR } = ClientButtonType;
const DAY = 86_400;

/**
 * Looks the data up at each call instead of keeping a reference, because some tests open the game
 * again halfway and must then read the player of the new run.
 */
const player = () => PlayerManager.instance.userData;
const held = (type: ResourceType) => player().resData.getResourceByType(type);

/**
 * Opens the game on the given host with a player at level 9 and 500 energy, so sums such as 530
 * further down are 500 plus a reward. Tests about beginners lower the level afterwards.
 */
async function start(host: HostName) {
  const platform = await PlatformRun.start(host);
  const { run } = platform;
  player().playerData.level = 9;
  // So much energy that no more recovers with time, because that would change the results.
  player().resData.setResourceByType(ResourceType.Power, 500);
  /** Taps twice, and gives the host time to answer. */
  const tap = async (path: string) => {
    await run.runUntilShown(path);
    run.screen.wait(0.6);
    run.tapTwice(path);
    // setImmediate fires after the promise callbacks that are already queued, so what the host's
    // answer triggers in them has happened before the caller checks the result.
    await new Promise(setImmediate);
  };
  /** Taps until `goesOn` returns false, because one button can lead through several steps. */
  const tapWhile = async (path: string, goesOn: () => boolean) => {
    // The condition is checked before each tap, so tapping stops as soon as the goal is reached.
    // If three rounds aren't enough, the check after the loop fails the test instead of tapping
    // without end.
    for (let step = 0; step < 3 && goesOn(); step++) await tap(path);
    expect(goesOn()).toBe(false);
  };
  return { platform, run, tap, tapWhile, standIn: platform.standIn };
}

// Goes through four offers in turn. The energy climbs from 500 to 550, 580, 610 and 625, and each
// offer must disappear once it has been paid.
it('pays each reward for a feature of QQ once, and only if the host has agreed', async () => {
  const { run, standIn, tap, tapWhile } = await start('qq');
  const offers = [
    [ADD_DESKTOP, 'shortcut', 50],
    [ADD_SIGNS, 'shortcut', 30],
    [SUBSCRIBE, 'subscribe', 30],
    [DAILY_SHARE, null, 15],
  ] as const;
  for (const [type, matter, energy] of offers) {
    const before = held(ResourceType.Power);
    expect(featureButtons[type]?.canShow()).toBe(true);
    featureButtons[type]?.onClickHandle();
    if (matter) {
      // Queues two cancellations because tap() taps twice. Energy must stay as it was, and the
      // same window must still accept the taps that follow. The daily share has no matter to
      // refuse, so it skips this step.
      standIn.answerNext(matter, 'cancel', 'cancel');
      await tap('action_btn');
      expect(held(ResourceType.Power)).toBe(before);
    }
    await tapWhile('action_btn', () => held(ResourceType.Power) === before);
    await run.tapThroughRewards();
    expect(held(ResourceType.Power)).toBe(before + energy);
    expect(featureButtons[type]?.canShow()).toBe(false);
  }
  // One day later only the last offer, the daily share, may be back. The other three are paid once
  // and stay hidden.
  TickManager.syncLocalTime(TickManager.timestamp + DAY);
  expect(offers.filter(([type]) => featureButtons[type]?.canShow())).toEqual([offers[3]]);
});

it('shows no failure if another tap has already earned the reward for a feature of QQ', async () => {
  const { run, standIn } = await start('qq');
  const told = vi.spyOn(Entry.require(TipsManager), 'show');
  // The first request is agreed to and the second is denied, so the failure arrives for a reward
  // that the player has already earned.
  standIn.answerNext('shortcut', 'agree', 'denied');
  featureButtons[ADD_SIGNS]?.onClickHandle();
  await run.runUntilShown('action_btn');
  // Uses single taps, 0.7 seconds apart, instead of tap(), so that exactly two requests go out,
  // one for each prepared answer.
  for (let tap = 0; tap < 2; tap++) {
    run.screen.wait(0.7);
    run.finger.tap('action_btn');
  }
  await run.tapThroughRewards();
  // The two calls prove that the second tap really reached the host. Without that check, the empty
  // list of tips would prove nothing.
  expect([standIn.argumentsOfCalls('addColorSign').length, told.mock.calls]).toEqual([2, []]);
});

it('rewards a player for a QQ shortcut that was created outside the game, even a beginner', async () => {
  const { run, standIn } = await start('qq');
  player().playerData.level = 2;
  const before = held(ResourceType.Diamond);
  // The app is shown three times in a row, twice with the same scene, yet the diamonds may rise by
  // 20 in total and not by 20 for each repetition.
  for (const scene of [1001, 1023, 1023]) standIn.showApp({ scene });
  await run.tapThroughRewards();
  run.screen.wait(1);
  expect(held(ResourceType.Diamond)).toBe(before + 20);
});

it('offers the rewards for features of QQ by itself, each after a certain time and only once after each start', async () => {
  const { run } = await start('qq');
  const tasks = [popups.QqCollectionViewTask, popups.QqSignsViewTask, popups.QqSubscribeViewTask];
  // Replaces the online time, which counts in seconds, and asks each task whether it would open
  // now. Asking opens no window, so the same tasks can be asked at several times.
  const dueAfter = (minutes: number) => {
    vi.spyOn(TickManager, 'onlineTime', 'get').mockReturnValue(minutes * 60);
    return tasks.map((task) => task?.predicate());
  };
  expect(dueAfter(4)).toEqual([false, false, false]);
  expect(dueAfter(5)).toEqual([true, false, false]);
  // The promise isn't awaited, because the test itself has to close the window that this opens.
  void tasks[0]?.execute(() => {});
  await run.runUntilShown('action_btn');
  run.screen.wait(0.6);
  run.finger.tap('close_btn');
  run.screen.wait(0.6);
  // After 20 minutes the first task has long been due, but it answers false because its window has
  // already been opened since this start. The other two haven't had their turn yet.
  expect(dueAfter(20)).toEqual([false, true, true]);
});

it("rewards players for using ByteDance's sidebar and messages, and opens the window that a card in its feed links to", async () => {
  const { run, standIn, tapWhile } = await start('bytedance');
  for (const [type, diamonds] of [
    [SIDEBAR, 10],
    [SUBSCRIBE, 15],
  ] as const) {
    const before = held(ResourceType.Diamond);
    expect(featureButtons[type]?.canShow()).toBe(true);
    featureButtons[type]?.onClickHandle();
    await tapWhile('action_btn', () => held(ResourceType.Diamond) === before);
    await run.tapThroughRewards();
    expect(held(ResourceType.Diamond)).toBe(before + diamonds);
    expect(featureButtons[type]?.canShow()).toBe(false);
  }
  player().playerData.level = 2;
  const feedCard = { scene: '023040', query: { card_id: 154 } };
  standIn.showApp(feedCard);
  await run.runUntilShown('plus_power_view');
  // The link leads to the window that is open already, and opens no second one after it.
  for (const then of [() => standIn.showApp(feedCard), () => run.finger.tap('close_btn')]) {
    then();
    const later = clock.time + 2;
    await run.runUntil(() => clock.time > later);
  }
  expect(run.find('plus_power_view')).toBeNull();
});

it.each([
  ['the player has refused them for good', 'reject'],
  ['the host doesn’t say which are accepted', undefined],
])("shows a tip after a tap on ByteDance's messages, even if %s", async (_, answer) => {
  const { tap } = await start('bytedance');
  const told = vi.spyOn(Entry.require(TipsManager), 'show');
  // Answers like a host that reports success without acceptance: either the first template is
  // marked 'reject', or the callback gets no argument at all. Reflect.apply gets past the type,
  // which requires an argument.
  const requestSubscribeMessage = ({ tmplIds, success }: Parameters<SubscribeCall>[0]) =>
    Reflect.apply(success!, null, answer ? [{ [tmplIds[0]!]: answer }] : []);
  Object.assign(Reflect.get(globalThis, 'tt'), { requestSubscribeMessage });
  featureButtons[SUBSCRIBE]?.onClickHandle();
  await tap('action_btn');
  expect(told).toHaveBeenCalledWith('perk_not_done');
});

it("shows a tip after a tap on ByteDance's sidebar, even if the host does nothing", async () => {
  const { run, tap } = await start('bytedance');
  const told = vi.spyOn(Entry.require(TipsManager), 'show');
  // The replacement calls neither success nor fail, so the tip can't be a reaction to an answer.
  // That is why the test lets the game run until a tip comes.
  Object.assign(Reflect.get(globalThis, 'tt'), { navigateToScene() {} });
  featureButtons[SIDEBAR]?.onClickHandle();
  await tap('action_btn');
  await run.runUntil(() => told.mock.calls.length > 0);
  expect(told).toHaveBeenCalledWith('perk_not_done');
});

it('follows a link that arrives while the game is loading, even if the app is killed after that', async () => {
  const { platform, run, tap, standIn } = await start('qq');
  await platform.launch();
  // The link can be delivered only after the game has registered its listener, which happens while
  // it is still loading.
  await run.runUntil(() => standIn.onShow.size > 0);
  standIn.showApp({ query: { act: 'coupons' } });
  // A second return to the app without a query must not erase the link that is still waiting.
  standIn.showApp({ query: null, referrerInfo: { appId: 'other', extraData: null } });
  await platform.tapThroughLogin();
  markGuidesSeen();
  player().playerData.level = 2;
  await run.runUntilShown('new_year_gift_view');
  // Saves first, then openAndLogIn() kills the game while the gift is still unclaimed. No link is
  // sent again, so the button tapped afterwards has to come from what was kept.
  await platform.runUntilSettled(PlayerManager.flush());
  await platform.openAndLogIn();
  markGuidesSeen();
  await tap('get_btn');
  await run.tapThroughRewards();
  expect(player().playerData.newYearGift).toBe(true);
});

it("offers WeChat's messages at the right moment, and pays as soon as all are accepted", async () => {
  const { run, standIn, tap, tapWhile } = await start('wechat');
  const notices = Entry.require(SubscribeViewController);
  const told = vi.spyOn(Entry.require(TipsManager), 'show');
  // The host refuses, as it does without a network.
  standIn.answerNext('subscribe', 'refuse');
  boardPorts.offerBoxReminder();
  // The first request is refused, which gives the single expected tip. Further taps ask again
  // until no message remains to be accepted.
  await tapWhile('action_btn', () => notices.getRemainKeys().length > 0);
  expect(told.mock.calls).toEqual([['perk_not_done']]);
  expect(standIn.argumentsOfCalls('requestSubscribeMessage')[0]).toMatchObject([
    { tmplIds: ['boxRemind', 'powerRemind', 'activityOpenNotice'] },
  ]);
  // The red dot marks a reward that is ready but not collected. One more tap collects it, 500 + 30
  // = 530, and the dot goes out.
  expect(RedDotManager.getIsShowByTypes([RedDotType.SubscribeReward])).toBe(true);
  await tap('action_btn');
  await run.tapThroughRewards();
  expect(held(ResourceType.Power)).toBe(530);
  expect(RedDotManager.getIsShowByTypes([RedDotType.SubscribeReward])).toBe(false);
});

it("pays for tasks in WeChat's club according to the host's count, and for the daily ones again each day", async () => {
  const { platform, run, standIn, tap } = await start('wechat');
  const club = CircleTaskController.instance;
  const isButtonShown = () =>
    [...standIn.buttons].some((one) => one.kind === 'club' && one.isShown);
  expect(popups.ShowCircleTask?.predicate()).toBe(true);
  void popups.ShowCircleTask?.execute(() => {});
  // The two tasks pay 30 and then 10 energy. Each round waits until a reward can be claimed and
  // the host's button is back, and after the claim the button must hide before the reward windows
  // are tapped away.
  for (const energy of [530, 540]) {
    await run.runUntil(() => club.canReward() && isButtonShown());
    await tap('claim_btn');
    expect(held(ResourceType.Power)).toBe(energy);
    await run.runUntil(() => !isButtonShown());
    await run.tapThroughRewards();
  }
  // The host draws this button above the game, so it must disappear under any other window as well.
  await run.runUntil(isButtonShown);
  // A refused login brings up the login window above the club. The button must hide while that
  // window is open and return once the renewed login has settled.
  standIn.answerNext('login', 'refuse');
  const renewed = Entry.require(AuthorizeViewController).login();
  await run.runUntilShown('login_btn');
  run.screen.wait(0.2);
  expect(isButtonShown()).toBe(false);
  await tap('login_btn');
  await platform.runUntilSettled(renewed);
  await run.runUntil(isButtonShown);
  expect([club.canReward(), club.shouldAutoPopup]).toEqual([false, false]);
  run.controller(InviteViewController).hideView();
  run.screen.wait(0.5);
  expect(isButtonShown()).toBe(false);

  club.clearTasksOneDay();
  expect(club.getShowModels().map(({ id }) => club.isRewarded(id))).toEqual([false, false]);

  Object.assign(club.clubCache, { lastLoginTime: 0, notCompleteTaskDays: 0, weeklyShow: false });
  // The numbers are days since the start, and the clock moves by the difference to the previous
  // one, so 2 to 4 is a jump of two days. The count grows on consecutive days, starts again at 0
  // after the gap, and the day after a count of 2 sets weeklyShow, which is returned as true.
  const counts = [0, 1, 2, 4, 5, 6, 7].map((day, index, days) => {
    TickManager.syncLocalTime(TickManager.timestamp + (day - (days[index - 1] ?? 0)) * DAY);
    club.handleGameClubCache();
    return club.clubCache.weeklyShow || club.clubCache.notCompleteTaskDays;
  });
  expect(counts).toEqual([0, 1, 2, 0, 1, 2, true]);
});

it("logs in again if the club's data can't be read, but not without end", async () => {
  const { platform, standIn } = await start('wechat');
  // Delivers broken data under whatever session is current at each call, so a new login changes
  // the signature but can't make the data readable.
  vi.spyOn(PlatformManager.instance.platform, 'getGameClubData').mockImplementation(async () => {
    return { signature: standIn.session, encryptedData: '{', iv: '' };
  });
  const logins = standIn.argumentsOfCalls('login').length;
  await expect(
    platform.runUntilSettled(CircleTaskController.instance.getGameClubData()),
  ).rejects.toThrow('unreadable');
  // Five more logins are made before the error reaches the caller. The count is relative because
  // start() has already logged in.
  expect(standIn.argumentsOfCalls('login')).toHaveLength(logins + 5);

  // The server must accept saves with the new login token.
  player().playerData.level = 7;
  PlayerManager.sync();
  await platform.runUntilSettled(PlayerManager.flush());
  await platform.closeAndChangeDevice();
  await platform.launch();
  await platform.tapThroughLogin();
  expect(player().level).toBe(7);
});
