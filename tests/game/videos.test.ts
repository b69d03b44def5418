import { setTimeout } from 'node:timers/promises';
import { expect, onTestFinished, test, vi } from 'vitest';
import { setTestActivities } from '../../src/activities/set-test-activities';
import { BoardType } from '../../src/board/model/game-board-define';
import { stubSlot } from '../../src/core/stub-port';
import { stage, type TouchEvent } from '../../src/engine';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { RoseOrderController } from '../../src/passcard/rose-order/rose-order-controller';
import { RewardAdSpot, type VideoEnd } from '../../src/platform/ads/ad-define';
import { AdSDKManager } from '../../src/platform/ads/ad-sdk-manager';
import { GameAdManager } from '../../src/platform/ads/game-ad-manager';
import { adWindows } from '../../src/platform/ads/ports';
import { earnByVideoOrCoupon } from '../../src/platform/ads/watch-video';
import { getAdUnitId } from '../../src/platform/hosts/ad-units';
import { wx } from '../../src/platform/hosts/wechat/host';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { AdGiftBoxController } from '../../src/store/ad-gift-box/ad-gift-box-controller';
import { paymentKind } from '../../src/store/little-shop/goods';
import { LittleShopController } from '../../src/store/little-shop/little-shop-controller';
import { SignInController } from '../../src/store/sign-in/sign-in-controller';
import { TaskManager } from '../../src/tasks/task-manager';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { startSessionWithEvents } from '../support/event-runs';
import { fileFaults } from '../support/file-faults';
import { startSessionOn } from '../support/host-driver';
import { passSeconds } from '../support/shopper';

/** More seconds than the game waits for a video to start. */
const TOO_LONG = 32;

/**
 * Looks the instance up at each use, so the rows of the table below can refer to it before a
 * session has started.
 */
const boxes = () => AdGiftBoxController.instance;

// Each row holds a title, a way to earn by video, and a reading of what that way changes. Opening
// a box changes the list of box ids, and claiming a day changes the balance of energy.
test.each([
  ['a gift box', () => boxes().openBoxByVideo(0), () => boxes().boxes.map(({ id }) => id)],
  [
    'a missed day',
    () => SignInController.instance.claimMissedDayByVideo(0),
    () => balanceOf(ResourceType.Power),
  ],
] as const)(
  '%s: a late video changes nothing if another video has already earned the same',
  async (...what) => {
    const [, earn, state] = what;
    const { session, standIn } = await startSessionOn('android');
    PlayerManager.instance.userData.playerData.level = 12;
    // 86,400 seconds are one day. The activity has to have begun in the past, or there would be no
    // missed day for `claimMissedDayByVideo(0)`.
    setTestActivities({ type: pbMsg.EnActivityType.ACTIVITY_TYPE_SIGN_IN, opensIn: -86_400 });
    boxes().refresh();
    const before = state();
    // Affects the next video alone. Its answer is held back until `giveLateAnswers`, so the second
    // call of `earn` below gets a normal video.
    standIn?.answerNext('video', 'late');
    void earn();
    await passSeconds(session, TOO_LONG);
    expect(state()).toEqual(before);
    await earn();
    const earned = state();
    // Without this check, the last comparison would also pass if neither video had earned
    // anything.
    expect(earned).not.toEqual(before);
    standIn?.giveLateAnswers();
    // These are 20 real milliseconds, not game time. They let the callbacks of the late answer run
    // before the state is read again.
    await setTimeout(20);
    expect(state()).toEqual(earned);
  },
);

test.each(['android', 'wechat', 'vivo', 'oppo'] as const)(
  '%s: a touch ends a video if the host has not reported its end',
  async (host) => {
    const { session, standIn } = await startSessionOn(host);
    // Both outcomes below share this mock, so its count at the end covers the unheard video and
    // the later one together.
    const grant = vi.fn();
    const watch = () => earnByVideoOrCoupon(RewardAdSpot.SignIn, grant);
    // Loads a video in advance. Hosts report such a video as loaded again when it is already on the
    // screen.
    AdSDKManager.instance.onLoadAd();
    // The video loaded in advance has to be ready before the next answer is planned.
    await passSeconds(session, 1);
    standIn?.answerNext('video', 'unheard');
    const unheard = watch();
    // Touches the screen while the video is starting, as a player does who continues to tap.
    const touch = () => stage.root.emit('capture-start', {} as TouchEvent);
    // This early touch must not end the video. The first request is therefore still open, and a
    // second one is refused with `false`.
    touch();
    expect(await watch()).toBe(false);
    await passSeconds(session, 20);
    // The same touch as before, but 20 seconds later. Now it counts as a sign that the video has
    // gone, and the open request ends with `false` and without a grant.
    touch();
    await passSeconds(session, 2);
    expect(await unheard).toBe(false);
    // The unheard video must not block later ones. This one is watched to its end and gives the
    // single grant.
    expect(await watch()).toBe(true);
    expect(grant).toHaveBeenCalledOnce();
  },
);

test("a video that loads slowly starts at the next tap, and doesn't interrupt the game", async () => {
  const { session, standIn } = await startSessionOn('wechat');
  const grant = vi.fn();
  const watch = () => earnByVideoOrCoupon(RewardAdSpot.SignIn, grant);
  const adUnitId = getAdUnitId(RewardAdSpot.SignIn);
  let hasLoaded = (): void => {};
  // The spy works because the host returns the same ad object for the same ad unit, so the game's
  // own call of `load` reaches it. The promise stays open until `hasLoaded` is called.
  const load = vi.spyOn(wx().createRewardedVideoAd({ adUnitId }), 'load').mockReturnValue(
    new Promise((resolve) => {
      hasLoaded = resolve;
    }),
  );
  void watch();
  // By the time the video has loaded, the request is 32 seconds old and the game has stopped
  // waiting. `video.show` must not be called then, as the player may be busy on the board.
  await passSeconds(session, TOO_LONG);
  hasLoaded();
  await passSeconds(session, 2);
  expect(standIn?.argumentsOfCalls('video.show')).toEqual([]);
  // Gives the ad its normal `load` back for the next tap.
  load.mockRestore();
  expect(await watch()).toBe(true);
  expect(grant).toHaveBeenCalledOnce();
});

test("no video is offered if the player can't watch any more of this kind today", async () => {
  const session = await startSessionWithEvents(
    { seed: 1, events: ['rose', 'littleShop'], keepsBooks: false },
    18,
  );
  const roses = RoseOrderController.instance;
  for (let swap = 0; swap < 4; swap++) {
    // The offer stands for swaps 0, 1 and 2, and is gone in the fourth round. The 70 seconds after
    // each click let the wait between two swaps run out, so that a refusal comes from the daily
    // limit.
    expect(roses.canShowRosePassAd()).toBe(swap < 3);
    void roses.onRosePassTaskAdBtnClick();
    await passSeconds(session, 70);
  }
  // Goes through the little shop's whole chain of goods three times, for a player who pays every
  // price. The videos that it asks for must be available each time.
  const shop = LittleShopController.instance;
  for (let goods = 0; goods < 45; goods++) {
    // The first of the chain is the one on sale, and each one taken raises the level by one. A
    // single refused video would leave the level below 45.
    void shop.takeOrBuy(shop.chain[0]!);
    await passSeconds(session, 8);
  }
  expect(shop.shopData.level).toBe(45);
});

test('a player who has replaced an order can replace the next one after the app was asleep', async () => {
  const session = await startSessionWithEvents(
    { seed: 1, events: ['rose'], keepsBooks: false },
    18,
  );
  const roses = RoseOrderController.instance;
  void roses.onRosePassTaskAdBtnClick();
  await passSeconds(session, 10);
  expect(roses.canShowRosePassAd()).toBe(false);
  session.driver.hide();
  // Time jumps while the app is hidden, so no frames run for these 600 seconds. The wait has to be
  // measured by the clock.
  session.world.skipTime(600);
  session.driver.show();
  await passSeconds(session, 5);
  expect(roses.canShowRosePassAd()).toBe(true);
});

test('a video of the little shop is rewarded even if the next run has begun meanwhile', async () => {
  const session = await startSessionWithEvents(
    { seed: 1, events: ['littleShop'], keepsBooks: false },
    18,
  );
  const shop = LittleShopController.instance;
  // Moves along the chain until the next thing on sale is paid for with a video.
  while (paymentKind(shop.chain[0]!) !== 'video') shop.advanceChain(shop.chain[0]!.id);
  // Does nothing until the video starts. Then it is replaced by the function that ends the video.
  let end = (_: VideoEnd): void => {};
  const playStandIn = () =>
    new Promise<VideoEnd>((resolve) => {
      end = resolve;
    });
  stubSlot(adWindows, { playStandInVideo: playStandIn });
  const before = balanceOf(ResourceType.Diamond);
  void shop.takeOrBuy(shop.chain[0]!);
  await passSeconds(session, 1);
  session.driver.hide();
  // Goes one minute past the end of the current run while the video is still open.
  session.world.skipTime((shop.activity?.intervalToOffline() ?? 0) + 60);
  session.driver.show();
  await passSeconds(session, 5);
  end('watched');
  await passSeconds(session, 1);
  // The 3 diamonds of the old run are paid, but level 0 shows that the new run has not been moved
  // forward by them.
  expect([balanceOf(ResourceType.Diamond) - before, shop.shopData.level]).toEqual([3, 0]);
});

test.each(['coupon', 'video'] as const)(
  'a %s is not used up for a rose order that has disappeared with its run',
  async (answer) => {
    const session = await startSessionWithEvents(
      { seed: 1, events: ['rose'], keepsBooks: false },
      18,
    );
    const { userResData, userData } = PlayerManager.instance;
    userResData.setResourceByType(ResourceType.Video, 1);
    // Set when the game asks its question, so a second has to pass before `decide` may be called.
    let decide = (): void => {};
    const askCoupon = () =>
      new Promise<typeof answer>((resolve) => {
        decide = () => resolve(answer);
      });
    // The video ends as watched at once. If the game started it for the lost order, the use would
    // show up in the count below.
    stubSlot(adWindows, { askVideoOrCoupon: askCoupon, playStandInVideo: async () => 'watched' });
    const swap = RoseOrderController.instance.onRosePassTaskAdBtnClick();
    await passSeconds(session, 1);
    session.driver.hide();
    session.world.skipTime((passOf('rose').activity?.intervalToClose() ?? 0) + 60);
    session.driver.show();
    await passSeconds(session, 5);
    decide();
    const { RosePassTaskRefresh } = RewardAdSpot;
    // No swap took place, the one coupon is still there, and no use of this spot was counted.
    expect([
      await swap,
      balanceOf(ResourceType.Video),
      userData.adData.getAdNumBySpot(RosePassTaskRefresh),
    ]).toEqual([false, 1, 0]);
  },
);

test('a late video does not replace the order that followed the delivered one', async () => {
  const session = await startSessionWithEvents(
    { seed: 1, events: ['rose'], keepsBooks: false },
    18,
  );
  let end = (_: VideoEnd): void => {};
  const playStandIn = () =>
    new Promise<VideoEnd>((resolve) => {
      end = resolve;
    });
  stubSlot(adWindows, { playStandInVideo: playStandIn });
  const roses = RoseOrderController.instance;
  void roses.onRosePassTaskAdBtnClick();
  await passSeconds(session, 130);
  // Puts the next order in place while the video is still open, as a delivery would.
  TaskManager.instance.replaceTask(roses.order!, BoardType.MAIN);
  const { order } = roses;
  expect(order).toBeDefined();
  end('watched');
  await passSeconds(session, 1);
  // Compares by identity, so even an equal new order in its place would fail.
  expect(roses.order).toBe(order);
});

test("a player can still watch videos if the question before them can't be loaded", async () => {
  fileFaults.set(/views_(store|video)/, 'silent');
  // The faults are shared by the tests of this file and would otherwise reach the next one.
  onTestFinished(() => fileFaults.clear());
  const options = { seed: 1, events: [], keepsBooks: false, driver: TouchDriver };
  const session = await startSessionWithEvents(options, 12);
  // Before the first video, the game would ask whether to use a coupon. Before the second, it would
  // offer the card for skipping videos.
  for (const played of [2, 400]) {
    await passSeconds(session, played);
    // One coupon in the first round and none in the second lead to the two different questions.
    PlayerManager.instance.userResData.setResourceByType(ResourceType.Video, played === 2 ? 1 : 0);
    const grant = vi.fn();
    void earnByVideoOrCoupon(RewardAdSpot.SignIn, grant, { takesCoupon: true });
    await passSeconds(session, 2);
    // The request already counts as watching while the question is awaited. Ten seconds later it
    // must have ended with exactly one grant, though no question was answered.
    expect(GameAdManager.instance.isWatching).toBe(true);
    stubSlot(adWindows, { playStandInVideo: async () => 'watched' });
    await passSeconds(session, 10);
    expect([GameAdManager.instance.isWatching, grant.mock.calls.length]).toEqual([false, 1]);
  }
});
