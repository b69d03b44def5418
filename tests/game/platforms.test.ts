import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { NoticeBoard } from '../../src/activities/notice/notice-board';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { ShopModel } from '../../src/config/models';
import { remoteFrames } from '../../src/core/assets/remote-frames';
import { Entry } from '../../src/core/entry';
import { ShareType } from '../../src/core/game-enum';
import { TipsManager } from '../../src/core/tips-manager';
import { Button, clock, host, Label, ScrollView, stage } from '../../src/engine';
import { TabRankTipViewController } from '../../src/passcard/league/side-windows';
import { promptToShareProfile } from '../../src/passcard/rank/profile-prompt';
import { QqShareViewController } from '../../src/perks/qq/qq-view-controllers';
import { RewardAdSpot } from '../../src/platform/ads/ad-define';
import { earnByVideoOrCoupon } from '../../src/platform/ads/watch-video';
import { AuthorizeViewController } from '../../src/platform/authorize/authorize-view-controller';
import { kvsdk } from '../../src/platform/channel/kvsdk';
import { Recorder } from '../../src/platform/hosts/bytedance/recorder';
import type { HostCall } from '../../src/platform/hosts/host-call';
import { NativeManager } from '../../src/platform/hosts/native/native-manager';
import { WxShareViewController } from '../../src/platform/hosts/wechat/wx-share-view-controller';
import { purchase } from '../../src/platform/pay/purchase';
import { PlatformManager } from '../../src/platform/platform-manager';
import { AdChannel, LoginChannel, PayChannel } from '../../src/platform/sdk-info';
import { SDKManager } from '../../src/platform/sdk-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { askServer } from '../../src/protocol/ask';
import { pbMsg } from '../../src/protocol/messages';
import { CommonViewController, LoadingManager } from '../../src/ui';
import { drawerLinks } from '../../src/ui/drawer/ports';
import { mainPorts } from '../../src/ui/main/ports';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { TabViewController } from '../../src/ui/tabs/tab-view-controller';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { logInElsewhere } from '../support/log-in-elsewhere';
import { endGame } from './end-game';
import { PlatformRun } from './platform-run';
import type { GameRun } from './start-game';

/**
 * A function rather than a constant, because a test may log in again or change devices: each call
 * reads the data of the player who is logged in at that moment.
 */
const player = () => PlayerManager.instance.userData.playerData;
const diamonds = () => balanceOf(ResourceType.Diamond);
/**
 * Looked up at each use, so that nothing is read from the shop's table while this module is still
 * loading.
 */
const good = () => ShopModel.getModelById('1090201')!;
/**
 * Starts a purchase and returns its promise, which gives true for a paid order and false for one
 * that failed or timed out. Callers pass it to runUntilSettled, or leave it pending while they act
 * on the host, the server or the screen.
 */
const buy = () => purchase(pbMsg.EnPayPointType.POINT_SHOP, good(), { details: '' });

/**
 * Takes the place of a host function that throws at once, instead of reporting its failure through
 * a callback. The game must survive both kinds of failure.
 */
const refuse = (): void => {
  throw new Error('The host refuses.');
};

/**
 * Waits for the node first, because a tap on a path that isn't on the screen yet could not reach
 * it.
 */
async function tapWhenShown(run: GameRun, path: string): Promise<void> {
  await run.runUntilShown(path);
  run.finger.tap(path);
}

/** Makes items until two of them are equal, and merges these. */
async function merge(run: GameRun): Promise<void> {
  run.finger.tap('items/board');
  // Both conditions are needed: the board's own entry must be there, and the tab bar of the screen
  // before must be gone. Only then do taps go to the grids.
  await run.runUntil(() => run.find('ware_house_entry') && !run.find('tab_bar'));
  run.screen.wait(0.5);
  const { boardGrids } = BoardController.boardDatas.get(BoardType.MAIN)!.gameBoard;
  // Evaluated anew on each call, because taps on the producer fill more grids while the loop below
  // runs.
  const filled = () => boardGrids.filter(({ freeItem }) => freeItem);
  const pointOf = (grid: GameBoardGrid) =>
    GameBoardView.findByType(BoardType.MAIN)!.toScreen(grid.center);
  // Finds another grid with an equal item, or undefined. Without the comparison of the grids
  // themselves, each filled grid would be its own twin, and the loop below would stop before its
  // first tap.
  const twinOf = (grid: GameBoardGrid) =>
    filled().find((other) => other !== grid && other.freeItem?.itemId === grid.freeItem?.itemId);
  // The first filled grid is taken for the producer, so this relies on a board where a tap on that
  // grid makes new items.
  const [producer] = filled();
  // Stops at the first pair. If there is still none after 12 taps, `from` is undefined and the
  // search for its twin throws, so the test fails instead of going on without a merge.
  for (let taps = 0; taps < 12 && !filled().some(twinOf); taps++) {
    run.finger.tap(pointOf(producer!));
    run.screen.wait(0.6);
  }
  const from = filled().find(twinOf)!;
  const to = twinOf(from)!;
  // The id is read before the drag, because the grid object stays the same and its item changes.
  // If the drag merely swapped the two equal items, the id would be unchanged and the expectation
  // below would fail.
  const before = to.freeItem?.itemId;
  run.finger.drag(pointOf(from), pointOf(to));
  expect(to.freeItem?.itemId).not.toBe(before);
}

// A row holds the host, the channel of the Android shell, and two host calls that must have
// happened by the end. The first belongs to the purchase, and the second to the video or to
// sharing. For example, the row for Huawei demands `consumeOwnedPurchase`, so it isn't enough that
// the player has paid: the game must also have told the store that the goods were used up.
test.each([
  ['android', '', 'QuickGameSDK.pay', 'ToBidAd.showVideoAd'],
  ['android', 'mpg233', 'QuickGameSDK.pay', 'MpgAd.showVideoAd'],
  ['android', 'taptap', 'TolvSDK.pay', 'TapTapAd.showVideoAd'],
  ['android', 'QH', 'QhSDK.pay', 'QHAd.showVideoAd'],
  ['android', 'wz', 'WZSDK.pay', 'ToBidAd.showVideoAd'],
  ['ios', '', 'ApplePay.finishTransaction', 'ToBidAd.showVideoAd'],
  ['wechat', '', 'requestMidasPayment', 'shareAppMessage'],
  ['qq', '', 'requestMidasPayment', 'shareAppMessage'],
  ['bytedance', '', 'requestGamePayment', 'shareAppMessage'],
  ['huawei', '', 'consumeOwnedPurchase', 'createRewardedVideoAd'],
  ['oppo', '', 'pay', 'createRewardedVideoAd'],
  ['vivo', '', 'pay', 'createRewardedVideoAd'],
] as const)(
  '%s %s: a player can log in, change devices, merge, buy, watch a video and share',
  async (host, channel, ...calls) => {
    // Only prepared and not started, so that the test itself goes through the login and the guides
    // of a new player.
    const platform = await PlatformRun.prepare(host, { channel });
    const { run } = platform;
    await platform.openAndLogIn();
    const { userId } = player();
    await platform.skipGuidesAndReopenElsewhere();
    // The same id on the second device, together with `isNew` being false, shows that the login
    // has found the old account and not created another one.
    expect([player().userId, player().isNew]).toEqual([userId, false]);
    await merge(run);
    // The terms tell players to contact the customer service, so the drawer must have a button for
    // it.
    expect(drawerLinks.kefu?.isShown?.()).toBe(true);

    // Read directly before the purchase, so that diamonds gained in the steps above don't count as
    // bought ones.
    const before = diamonds();
    expect(await platform.runUntilSettled(buy())).toBe(true);
    expect(diamonds()).toBe(before + Number(good().itemsnum));

    const grant = vi.fn();
    await platform.runUntilSettled(earnByVideoOrCoupon(RewardAdSpot.VideoGetPower, grant));
    expect(grant).toHaveBeenCalledOnce();

    const { standIn } = platform;
    const adapter = PlatformManager.instance.platform;
    adapter.invite('act=gift', ShareType.INVITE);
    // Inviting must add the player's own id to the query: for the user 7, the card carries
    // `act=gift&inviteUid=7`. The outer array of the expectation lists calls and the inner one
    // their arguments. So there must be exactly one share with this card, or no call if the
    // adapter can't share.
    const card = { query: `act=gift&inviteUid=${userId}` };
    expect(standIn.argumentsOfCalls('shareAppMessage')).toMatchObject(
      adapter.enableShare() ? [[card]] : [],
    );

    // Waits instead of comparing at once, because a host call may follow after the promise of the
    // purchase or video has already settled.
    await run.runUntil(() => calls.every((name) => standIn.argumentsOfCalls(name).length > 0));
    // Turning the calls and logs into one string lets a single search cover nested arguments, too.
    // The player's token must not appear in what the host or the log is told.
    const told = JSON.stringify([standIn.calls, run.logged]);
    expect(told).not.toContain(player().userToken);
    expect(run.logged).toEqual([]);
  },
);

test.each(['android', 'wechat', 'bytedance', 'oppo'] as const)(
  '%s: a payment or video that is refused or unanswered brings nothing, and prevents no later one',
  async (host) => {
    const platform = await PlatformRun.start(host);
    const { run, standIn } = platform;
    const before = diamonds();
    const grant = vi.fn();
    // Each round plans one answer for the payment and one for the video. After `silence`, no
    // answer comes, so these promises give false only once the game stops waiting, and
    // runUntilSettled moves the time on until then.
    for (const answer of ['cancel', 'refuse', 'silence'] as const) {
      standIn.answerNext('pay', answer);
      standIn.answerNext('video', answer);
      expect(await platform.runUntilSettled(buy()), answer).toBe(false);
      expect(
        await platform.runUntilSettled(earnByVideoOrCoupon(RewardAdSpot.SignIn, grant)),
        answer,
      ).toBe(false);
    }
    expect([diamonds(), grant.mock.calls]).toEqual([before, []]);
    expect(await platform.runUntilSettled(earnByVideoOrCoupon(RewardAdSpot.SignIn, grant))).toBe(
      true,
    );
    expect(await platform.runUntilSettled(buy())).toBe(true);
    // One purchase out of four was paid, so the balance must come to exactly one pack of diamonds
    // above the start.
    await run.runUntil(() => diamonds() === before + Number(good().itemsnum));
  },
);

test.each([
  ['android', buy],
  ['wechat', buy],
  ['wechat', () => Entry.require(AuthorizeViewController).login()],
] as const)(
  "%s: a player who has continued on another device is told so, and can't pay here (%#)",
  async (host, act) => {
    const platform = await PlatformRun.start(host);
    const { run } = platform;
    // The data of this device are sent before the other login. Afterwards its session is outdated,
    // and `act` is the step that has to find this out.
    await platform.runUntilSettled(PlayerManager.flush());
    await logInElsewhere(run.server.address);
    // The promise may reject or stay open, and neither matters here. Catching the error keeps it
    // from failing the test as an unhandled rejection; what counts is the window that tells the
    // player.
    act().catch(() => {});
    await run.runUntilShown('common_view');
    expect([
      run.find('authorize_view'),
      platform.standIn.argumentsOfCalls('requestMidasPayment'),
    ]).toEqual([null, []]);
  },
);

test("another purchase is asked to wait while the host hasn't answered the first one", async () => {
  const platform = await PlatformRun.start('wechat');
  const { run, standIn } = platform;
  const tip = vi.spyOn(Entry.require(TipsManager), 'show');
  standIn.answerNext('pay', 'silence');
  void buy();
  // The first payment must have reached the host before the second purchase begins. Otherwise, the
  // second call could come at a time when nothing is pending yet.
  await run.runUntil(() => standIn.argumentsOfCalls('requestMidasPayment').length > 0);
  expect([await platform.runUntilSettled(buy()), tip.mock.calls]).toEqual([false, [['pay_busy']]]);
});

test.each(['android', 'wechat', 'oppo'] as const)(
  '%s: a video that starts only after the game has stopped waiting is rewarded once',
  async (host) => {
    const platform = await PlatformRun.start(host);
    const { run, standIn } = platform;
    const grant = vi.fn();
    // The first video is answered late, and the second one twice. That makes two rewards in all:
    // one when the late answer arrives although its promise has already given false, and one for
    // the second video, whose repeated answer must not count.
    standIn.answerNext('video', 'late', 'twice');
    expect(await platform.runUntilSettled(earnByVideoOrCoupon(RewardAdSpot.SignIn, grant))).toBe(
      false,
    );
    standIn.giveLateAnswers();
    await run.runUntil(() => grant.mock.calls.length > 0);
    expect(await platform.runUntilSettled(earnByVideoOrCoupon(RewardAdSpot.SignIn, grant))).toBe(
      true,
    );
    // Leaves time for the second answer to the same video. Without this wait, a third reward that
    // comes a moment later would go unnoticed.
    run.screen.wait(1);
    expect(grant).toHaveBeenCalledTimes(2);
  },
);

test('a purchase ends as soon as its order is paid, even if the host never says so', async () => {
  const platform = await PlatformRun.start('wechat');
  // The payment goes through but the host doesn't call back, so the game can learn of it only by
  // asking its server.
  platform.standIn.answerNext('pay', 'unheard');
  expect(await platform.runUntilSettled(buy())).toBe(true);
});

test("the game shows that it is waiting for a payment, but not for long, and a late answer doesn't interrupt a drag", async () => {
  const platform = await PlatformRun.start('wechat');
  const { run, standIn } = platform;
  standIn.answerNext('pay', 'late');
  const buying = buy();
  await run.runUntil(() => standIn.argumentsOfCalls('requestMidasPayment').length > 0);
  run.screen.wait(1);
  expect(LoadingManager.instance.isWaiting).toBe(true);
  // The waiting sign must disappear before the host has answered, so that the player can go on
  // playing while `buying` is still pending.
  await run.runUntil(() => !LoadingManager.instance.isWaiting);
  // The finger stays down on the board until the release further below, so the late answer arrives
  // in the middle of a drag.
  run.finger.press('items/board').moveBy(0, 40);
  // Planned before the late answer is given. The game's next question about the order then gets no
  // reply, so it has to keep asking while the finger is down, and this must not block the touch.
  run.server.faults?.planFault({ id: pbMsg.EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, lost: 'reply' });
  standIn.giveLateAnswers();
  const begun = clock.time;
  await run.runUntil(() => clock.time > begun + 0.5);
  expect(stage.touches.isTappingOrDragging).toBe(true);
  run.finger.release();
  expect(await platform.runUntilSettled(buying)).toBe(true);
});

test('a player who has opened the game elsewhere while paying can return here at once', async () => {
  const platform = await PlatformRun.start('huawei');
  const { run, standIn } = platform;
  const before = diamonds();
  standIn.answerNext('pay', 'late');
  const buying = buy();
  // The payment must already be with the host when the other device logs in. A login before that
  // would stop the purchase from starting at all.
  await run.runUntil(() => standIn.argumentsOfCalls('createPurchaseIntent').length > 0);
  await logInElsewhere(run.server.address);
  standIn.giveLateAnswers();
  await run.runUntil(() => run.find('common_view'));
  // The time is measured from the moment when the window about the other device appears. A
  // purchase that went on asking the server until its own time-out would take longer than two
  // seconds and keep the player from returning.
  const since = clock.time;
  await platform.runUntilSettled(buying);
  expect(clock.time - since).toBeLessThan(2);
  await platform.openAndLogIn();
  // `before` stems from the session that has ended. The diamonds that were paid in it must arrive
  // after the new login.
  await run.runUntil(() => diamonds() === before + Number(good().itemsnum));
});

test.each([refuse, () => {}])(
  'the next purchase works even if Huawei has not marked the last one as consumed (%#)',
  async (answer) => {
    const platform = await PlatformRun.start('huawei');
    const store = Reflect.get(globalThis, 'qg');
    // Keeps the working function, because the store object is changed in place. The first purchase
    // meets a function that throws or one that doesn't answer, and the second purchase needs the
    // real one again.
    const { consumeOwnedPurchase } = store;
    Object.assign(store, { consumeOwnedPurchase: answer });
    expect(await platform.runUntilSettled(buy())).toBe(true);
    Object.assign(store, { consumeOwnedPurchase });
    expect(await platform.runUntilSettled(buy())).toBe(true);
  },
);

test.each(['huawei', 'ios'] as const)(
  "%s sells the same goods again even if the last order isn't finished yet",
  async (host) => {
    const platform = await PlatformRun.start(host);
    // A fault without `times` strikes once. So the first purchase stays unfinished for the game,
    // and the second one must cope with that leftover.
    platform.run.server.faults.planFault({ id: pbMsg.EnMid.MID_NC_IAP_FINISH_BUY, lost: 'reply' });
    for (let time = 0; time < 2; time++) expect(await platform.runUntilSettled(buy())).toBe(true);
  },
);

test.each(['huawei', 'ios'] as const)(
  "%s sells the same goods again on another phone, even if the app store doesn't know that the last order is finished",
  async (host) => {
    const platform = await PlatformRun.start(host);
    const { faults } = platform.run.server;
    faults.planFault({ id: pbMsg.EnMid.MID_NC_IAP_FINISH_BUY, lost: 'reply' });
    expect(await platform.runUntilSettled(buy())).toBe(true);
    const code = pbMsg.EnCode.CODE_SYSTEM_ERROR;
    // Planned after the first purchase, so that it strikes when the new phone asks which old
    // orders may be cleared. Together with the lost reply above, the store still holds the first
    // order when the second purchase begins.
    faults.planFault({ id: pbMsg.EnMid.MID_NC_IAP_CLEARABLE, code });
    await platform.closeAndChangeDevice();
    await platform.openAndLogIn();
    expect(await platform.runUntilSettled(buy())).toBe(true);
  },
);

test.each(['huawei', 'ios'] as const)(
  '%s sells the same goods again after a restored server has forgotten the last order',
  async (host) => {
    const platform = await PlatformRun.start(host);
    const { run } = platform;
    // Returns a function that brings back the server's present state. Because it is taken before
    // the purchase, the restored server doesn't know the order, while the app store does.
    const restore = await run.backUpServer();
    // The high number keeps the loss going for repeated attempts, so that the order can't be
    // finished before the server is restored.
    run.server.faults.planFault({
      id: pbMsg.EnMid.MID_NC_IAP_FINISH_BUY,
      lost: 'reply',
      times: 99,
    });
    expect(await platform.runUntilSettled(buy())).toBe(true);
    await restore();
    await platform.openAndLogIn();
    expect(await platform.runUntilSettled(buy())).toBe(true);
  },
);

test("no pop-up opens while the host's payment window covers the game", async () => {
  const platform = await PlatformRun.start('wechat');
  const { run, standIn } = platform;
  player().level = 9;
  standIn.answerNext('pay', 'silence');
  const buying = buy();
  // The player comes back with a link that asks for something to be shown, while the payment is
  // still unanswered. This gives the game a reason to open a window at the wrong time.
  standIn.showApp({ query: { act: 'coupons' } });
  const begun = clock.time;
  await run.runUntil(() => clock.time > begun + 10);
  const judge = Entry.require(PopupJudge);
  expect(judge.showing).toBeNull();
  await platform.runUntilSettled(buying);
  // Shows that a pop-up was indeed due and had only been held back. Without this line, a game that
  // had nothing to show would pass as well.
  await run.runUntil(() => judge.showing);
});

describe('an unusual login', () => {
  const logIn = () => SDKManager.Login.anyAgent()!.login();

  test.each(['wechat', 'qq', 'bytedance', 'oppo', 'vivo'] as const)(
    '%s can answer all calls with promises',
    async (host) => {
      const platform = await PlatformRun.start(host, { answersBy: 'promise' });
      expect(await platform.runUntilSettled(buy())).toBe(true);
    },
  );

  test('QuickGame reports the account only once, and each later login still knows it', async () => {
    const platform = await PlatformRun.start('android');
    // Nothing is compared here: the two additional logins only have to settle without an error,
    // although the account was already reported during the start.
    for (let time = 0; time < 2; time++) await platform.runUntilSettled(logIn());
  });

  test('WZ does not report that it has started, so the game starts it again', async () => {
    const platform = await PlatformRun.prepare('android', { channel: 'wz' });
    // Must be planned before the app opens. For this channel, the first answer of the kind `login`
    // goes to the start of the SDK, hence the two calls of `WZSDK.init`: one that was not heard,
    // and its repetition.
    platform.standIn.answerNext('login', 'unheard');
    await platform.openAndLogIn();
    expect(platform.standIn.argumentsOfCalls('WZSDK.init')).toHaveLength(2);
  });

  // A row holds the channel, its login call, the seconds between the two taps, and the answers
  // planned for the start of the SDK. QH needs none. With `silence`, WZ is still not ready when
  // the player reaches the login button, so that the tap has to start it again.
  test.each([
    ['QH', 'QhSDK.login', 1, []],
    ['wz', 'WZSDK.login', 4, ['silence']],
  ] as const)(
    '%s: two taps on the login button lead to only one %s',
    async (channel, call, pause, start) => {
      const platform = await PlatformRun.prepare('android', { channel });
      const { run, standIn } = platform;
      standIn.answerNext('login', ...start);
      await platform.launch();
      await platform.tapThroughLogin(() => run.find('quickButton'));
      // The mapping yields one `agree` for each answer that the start has used. WZ gets `agree`
      // for its repeated start and then `late` for the login itself, while QH gets just `late`. So
      // in both cases the login is still open at the second tap.
      standIn.answerNext('login', ...start.map(() => 'agree' as const), 'late');
      const told = vi.spyOn(Entry.require(TipsManager), 'show');
      await tapWhenShown(run, 'quickButton');
      run.screen.wait(pause);
      run.finger.tap('quickButton');
      expect(told.mock.calls).toEqual([['loading_logging_in']]);
      await run.runUntil(() => standIn.argumentsOfCalls(call).length > 0);
      // The first call has been seen; this extra second gives a wrong second call the chance to
      // appear before the calls are counted.
      run.screen.wait(1);
      expect(standIn.argumentsOfCalls(call)).toHaveLength(1);
      standIn.giveLateAnswers();
      await run.runUntil(() => run.game);
    },
  );

  test('QH has no page with the terms, so the game shows its own', async () => {
    const lacks = ['NativeUtils.showPrivacy'];
    const platform = await PlatformRun.prepare('android', { channel: 'QH', lacks });
    await platform.launch();
    await platform.tapThroughLogin(() => platform.run.find('quickButton'));
    await tapWhenShown(platform.run, 'privacyButton');
    await platform.run.runUntilShown('privacy_detail_view');
  });

  test('a player who logs in as a guest gets no message about the earlier login that was never answered', async () => {
    const platform = await PlatformRun.prepare('ios');
    const { run, standIn } = platform;
    await run.stopServer();
    // The server must treat this version as being in review before the app is launched, because
    // the buttons for Apple and for guests are needed on the login screen.
    await run.startServer({ inReview: ['ios:2.2.1'] });
    standIn.answerNext('login', 'silence');
    await platform.launch();
    await platform.tapThroughLogin(() => run.find('appleButton'));
    // The spy is set when the login screen is already there, so that it records just the messages
    // that follow the taps.
    const told = vi.spyOn(Entry.require(TipsManager), 'show');
    await tapWhenShown(run, 'appleButton');
    run.screen.wait(1);
    run.finger.tap('guestButton');
    await run.runUntil(() => run.game);
    // The unanswered Apple login is still open when the game begins. These seconds give it time to
    // produce a message that would confuse a guest who is already playing.
    run.screen.wait(3);
    expect([standIn.argumentsOfCalls('AppleLogin.login').length, told.mock.calls]).toEqual([1, []]);
  });

  test("a shell that lacks Apple's token lets the reviewer play as a guest", async () => {
    const lacks = ['AppleLogin.getIdentityToken'];
    const platform = await PlatformRun.prepare('ios', { lacks });
    const { run } = platform;
    await run.stopServer();
    await run.startServer({ inReview: ['ios:2.2.1'] });
    await platform.openAndLogIn();
    const { userId } = player();
    // The second start must find the guest's account again instead of creating another one.
    await platform.openAndLogIn();
    expect(player().userId).toBe(userId);
  });

  test('after the channel has ended the session, the next purchase logs in again', async () => {
    const platform = await PlatformRun.start('bytedance');
    // After this restart, the game can't rely on the session from its first login. It must log in
    // through the host again before the payment can succeed.
    await platform.run.stopServer();
    await platform.run.startServer();
    expect(await platform.runUntilSettled(buy())).toBe(true);
  });
});

test('if the host does not answer a new login, the purchase waits only for a short time', async () => {
  const platform = await PlatformRun.start('bytedance');
  const { run, standIn } = platform;
  await run.stopServer();
  await run.startServer();
  standIn.answerNext('login', 'silence');
  const begun = clock.time;
  // The start has already caused logins. Counting them first lets the wait below recognise the new
  // one that the purchase causes.
  const logins = standIn.argumentsOfCalls('login').length;
  const buying = buy();
  await run.runUntil(() => standIn.argumentsOfCalls('login').length > logins);
  // During the silent login the game must show that it is waiting. Once it gives up and opens its
  // own login window, that sign must be gone, or it would cover the button that the player needs.
  run.screen.wait(2);
  expect(LoadingManager.instance.isWaiting).toBe(true);
  await run.runUntilShown('authorize_view');
  expect(clock.time - begun).toBeLessThan(20);
  expect(LoadingManager.instance.isWaiting).toBe(false);
  // A player who takes two minutes to log in must not be told that the payment is late.
  run.screen.wait(120);
  run.finger.tap('login_btn');
  expect(await platform.runUntilSettled(buying)).toBe(true);
});

describe('a failed login', () => {
  test.each([
    ['wechat', ['refuse', 'silence', 'silence'], 'login_tips_view', 'again_btn'],
    ['huawei', ['cancel'], 'quickButton', 'quickButton'],
    ['vivo', ['silence'], 'quickButton', 'quickButton'],
    ['oppo', ['cancel'], 'quickButton', 'quickButton'],
    ['bytedance', ['silence'], 'quickButton', 'quickButton'],
    ['bytedance', ['cancel'], 'quickButton', 'quickButton'],
  ] as const)(
    '%s answers the login with %j: the player can try again',
    async (host, answers, shown, button) => {
      const platform = await PlatformRun.prepare(host);
      const { run } = platform;
      platform.standIn.answerNext('login', ...answers);
      await platform.launch();
      await platform.tapThroughLogin(() => run.find(shown));
      await tapWhenShown(run, button);
      await run.runUntil(() => run.game);
    },
  );

  test.each([
    [true, 'loading_sign_in'],
    [false, 'UI_login_internet_error'],
  ])(
    'after a failed login, a tap on its button shows the reason: server reachable %s, message %s',
    async (isInReach, reason) => {
      const platform = await PlatformRun.prepare('vivo');
      const { run, standIn } = platform;
      if (!isInReach) await run.stopServer();
      // Two refusals are needed: one for the attempt that the game makes by itself at the start,
      // and one for the tap. The message must depend on the server and not on the host, which
      // refuses in both cases.
      standIn.answerNext('login', 'refuse', 'refuse');
      await platform.launch();
      await platform.tapThroughLogin(() => run.find('quickButton'));
      const told = vi.spyOn(Entry.require(TipsManager), 'show');
      await tapWhenShown(run, 'quickButton');
      await run.runUntil(() => told.mock.calls.length > 0);
      expect(told.mock.calls).toEqual([[reason]]);
    },
  );

  test('a player who has tapped the login button is told if the server refuses', async () => {
    const platform = await PlatformRun.prepare('android', { channel: 'hykb' });
    const { run } = platform;
    await platform.launch();
    await platform.tapThroughLogin(() => run.find('quickButton'));
    const told = vi.spyOn(Entry.require(TipsManager), 'show');
    const { MID_NC_T_O_L_SDK_AUTH_LOGIN: id } = pbMsg.EnMid;
    // Planned when the login button is already shown, so it strikes the request that follows the
    // tap. It holds for one request, which is why the second tap gets the player into the game.
    run.server.faults.planFault({ id, code: pbMsg.EnCode.CODE_SERVER_CLOSED });
    await tapWhenShown(run, 'quickButton');
    await run.runUntil(() => told.mock.calls.length > 0);
    expect(told.mock.calls).toEqual([['UI_login_internet_error']]);
    run.screen.wait(1);
    await tapWhenShown(run, 'quickButton');
    await run.runUntil(() => run.game);
  });

  test('a player whose login is refused again is asked to log in again, and not to check the network', async () => {
    const platform = await PlatformRun.prepare('ios');
    const { run } = platform;
    await platform.launch();
    await platform.tapThroughLogin(() => run.find('wechatButton'));
    const told = vi.spyOn(Entry.require(TipsManager), 'show');
    const { MID_NC_WX_AUTH_LOGIN: id } = pbMsg.EnMid;
    run.server.faults.planFault({ id, code: pbMsg.EnCode.CODE_WX_AUTH_FAIL, times: 2 });
    for (const times of [1, 2]) {
      run.screen.wait(11);
      run.finger.tap('wechatButton');
      // The second condition ends the wait if the window for another try opens in place of the
      // message. The comparison after the loop then fails with the messages that were really
      // shown.
      await run.runUntil(() => told.mock.calls.length === times || run.find('login_tips_view'));
    }
    expect(told.mock.calls).toEqual([['loading_sign_in'], ['loading_sign_in']]);
    run.screen.wait(1);
    run.finger.tap('wechatButton');
    await run.runUntil(() => run.game);
  });

  test('a player who has closed the login window gets no message if the next login succeeds by itself', async () => {
    const platform = await PlatformRun.prepare('vivo');
    const { run, standIn } = platform;
    standIn.answerNext('login', 'cancel');
    await platform.launch();
    await platform.tapThroughLogin(() => run.find('quickButton'));
    const told = vi.spyOn(Entry.require(TipsManager), 'show');
    const { MID_NC_VIVO_AUTH_LOGIN: id } = pbMsg.EnMid;
    // The host lets the player in this time, but the server refuses the first request. The game
    // has to try again by itself, and since that works, neither this refusal nor the closed window
    // from before may lead to a message.
    run.server.faults.planFault({ id, code: pbMsg.EnCode.CODE_INVALID_USER });
    await tapWhenShown(run, 'quickButton');
    await run.runUntil(() => run.game);
    expect(told).not.toHaveBeenCalled();
  });

  test.each([
    ['ios', 'wechatButton', pbMsg.EnMid.MID_NC_WX_AUTH_LOGIN],
    ['android', 'quickButton', pbMsg.EnMid.MID_NC_QUICK_AUTH_LOGIN],
  ] as const)(
    '%s: a player who logs in with a button can do so when a ban is over',
    async (host, button, id) => {
      const platform = await PlatformRun.prepare(host);
      const { run } = platform;
      await platform.launch();
      await platform.tapThroughLogin(() => run.find(button));
      // The ban is told once. After it, the server accepts the same login, so the second tap shows
      // whether the window has left the button usable.
      run.server.faults.planFault({
        id,
        code: pbMsg.EnCode.CODE_ACCOUNT_AUTO_BAN,
        text: '12345_6',
      });
      await tapWhenShown(run, button);
      await run.runUntilShown('login_ban_prompt_view');
      run.screen.wait(7);
      await tapWhenShown(run, button);
      await run.runUntil(() => run.game);
    },
  );

  test('a guest whom the server no longer knows can start again', async () => {
    const platform = await PlatformRun.prepare('ios');
    const { run } = platform;
    await run.stopServer();
    await run.startServer({ inReview: ['ios:2.2.1'] });
    const tap = async (button: string) => {
      await platform.tapThroughLogin(() => run.find(button));
      run.screen.wait(0.6);
      run.finger.tap(button);
    };
    await platform.launch();
    await tap('guestButton');
    await run.runUntil(() => run.game);
    const { userId } = player();
    // What the game still has to save is sent first, because after the next request the server has
    // no account that could take it.
    await platform.runUntilSettled(PlayerManager.flush());
    await platform.runUntilSettled(askServer(pbMsg.EnMid.MID_NC_ACCOUNT_UNREGISTER));
    // The game ends without a logout, so the phone still remembers the guest when it is launched
    // again. The server refuses this guest, and the player must get back to the choice of logins.
    await endGame();

    await platform.launch();
    await platform.tapThroughLogin(() => run.find('backButton'));
    const told = vi.spyOn(Entry.require(TipsManager), 'show');
    await tap('backButton');
    await run.runUntil(() => told.mock.calls.length > 0);
    expect(told.mock.calls).toEqual([['loading_sign_in']]);
    await tap('guestButton');
    await run.runUntil(() => run.game);
    expect(player().userId).not.toBe(userId);
  });

  test("the app closes if a store's real-name check refuses the player", async () => {
    const platform = await PlatformRun.prepare('android');
    const { run, standIn } = platform;
    standIn.answerNext('login', 'refuse');
    await platform.launch();
    await platform.tapThroughLogin(() => run.find('common_view'));
    await tapWhenShown(run, 'green_btn');
    await run.runUntil(() => standIn.argumentsOfCalls('NativeUtils.exit').length > 0);
    // The player was refused before the game had opened, so closing the window must not let them
    // in behind it.
    expect(run.game).toBeNull();
  });

  test("choosing another account in the store's window ends the first account's game", async () => {
    // The spy must be in place before the start, because the game registers its listener for the
    // store's logins while it starts.
    const listening = vi.spyOn(NativeManager, 'on');
    const { run, standIn } = await PlatformRun.start('android');
    // Takes the most recent listener for this event, so that the test can report a login as the
    // store would do it on its own.
    const [, tell] = listening.mock.calls.findLast(([event]) => event === 'QUICK_LOGIN_RESULT')!;
    // A renewed token for the same account must not disturb the game. Only the later report with
    // another id may open the window that leads to closing the app.
    tell(JSON.stringify({ userId: 'player', token: 'renewed' }));
    run.screen.wait(1);
    expect(run.find('common_view')).toBeFalsy();
    tell(JSON.stringify({ userId: 'another', token: 'new' }));
    await tapWhenShown(run, 'common_view/panel/green_btn');
    await run.runUntil(() => standIn.argumentsOfCalls('NativeUtils.exit').length > 0);
  });

  test.each(['green_btn', 'close_btn'])(
    'if the real-name check refuses a player during the game, %s closes the app',
    async (button) => {
      const { run, standIn } = await PlatformRun.start('android');
      standIn.answerNext('login', 'refuse');
      // Calls the SDK directly, so that the refusal planned above arrives while the game is
      // running and not during a login of its own.
      NativeManager.call('QuickGameSDK', 'login');
      await tapWhenShown(run, `common_view/panel/${button}`);
      await run.runUntil(() => standIn.argumentsOfCalls('NativeUtils.exit').length > 0);
    },
  );
});

test.each([
  ['wechat', 'service/go_btn'],
  ['qq', 'link/copy_btn'],
  ['bytedance', 'service/go_btn'],
] as const)(
  '%s on iOS lets the player pay outside the game, and the goods arrive when they return',
  async (host, button) => {
    const platform = await PlatformRun.start(host, { system: 'ios' });
    const before = diamonds();
    const buying = buy();
    await tapWhenShown(platform.run, button);
    // The result isn't compared, because the payment happens outside the game. What counts is that
    // the diamonds arrive afterwards.
    await platform.runUntilSettled(buying);
    await platform.run.runUntil(() => diamonds() === before + Number(good().itemsnum));
  },
);

test.each([undefined, () => {}])(
  'WeChat on iOS: if the chat for paying does not open, the player is told so (%#)',
  async (openCustomerServiceConversation) => {
    const platform = await PlatformRun.start('wechat', { system: 'ios' });
    // Replaced after the start, so that the game has begun on a complete host. The call is either
    // missing or does nothing, and the player must learn of the failure in both cases.
    Object.assign(Reflect.get(globalThis, 'wx'), { openCustomerServiceConversation });
    const told = vi.spyOn(Entry.require(TipsManager), 'show');
    void buy();
    await tapWhenShown(platform.run, 'service/go_btn');
    await platform.run.runUntil(() => told.mock.calls.flat().includes('pay_fail'));
  },
);

test('ByteDance on iOS accepts payments even if the game was started without a network', async () => {
  const config = vi.spyOn(kvsdk, 'dynamicConfig').mockRejectedValue(new Error('No network.'));
  const platform = await PlatformRun.start('bytedance', { system: 'ios' });
  // The network is back before the purchase. The game must not hold on to the failure that it met
  // at the start.
  config.mockRestore();
  void buy();
  await platform.run.runUntilShown('service/go_btn');
});

test("a tap on the avatar in the drawer loads the player's WeChat profile, also for their next device", async () => {
  const platform = await PlatformRun.start('wechat', { account: 'mei' });
  const { run, standIn } = platform;
  const profileButton = () => [...standIn.buttons].find(({ kind }) => kind === 'profile');
  run.finger.tap('drawer_btn');
  await run.runUntil(profileButton);
  profileButton()?.tap();
  await run.runUntil(() => player().nickName === 'mei');
  expect(profileButton()).toBeUndefined();
  await platform.closeAndChangeDevice();
  await platform.openAndLogIn();
  // The new device has no profile of its own, so the name must come from the server. This shows
  // that the profile was saved there and not just displayed.
  expect(player().nickName).toBe('mei');
});

test("if a profile can't be sent to the server, the player is told so", async () => {
  const { run, standIn } = await PlatformRun.start('wechat');
  run.finger.tap('drawer_btn');
  await run.runUntil(() => standIn.buttons.size > 0);
  // Stopped after the button has appeared and before it is tapped: the host still gives the
  // profile, but sending it on fails.
  await run.stopServer();
  const told = vi.spyOn(Entry.require(TipsManager), 'show');
  [...standIn.buttons].find(({ kind }) => kind === 'profile')?.tap();
  await run.runUntil(() => told.mock.calls.flat().includes('profile_failed'));
});

test("a tap on the button below a ranking loads the player's ByteDance profile, and nothing asks for it before that", async () => {
  const { run, standIn } = await PlatformRun.start('bytedance', { account: 'mei' });
  player().level = 10;
  run.controller(TabViewController).unlockBarItemAtIndex(TabStage.Rank);
  run.finger.tap('items/rank');
  await run.runUntilShown('tab_rank_tip_view');
  run.controller(TabRankTipViewController).hideView();
  run.screen.wait(1);
  // By now the ranking has been opened and its introduction closed. Neither may have asked the
  // host for permission, as this is left to the tap below.
  expect(standIn.argumentsOfCalls('authorize')).toEqual([]);
  const [button, list] = [run.find('profile_btn'), run.find('rank_rows')].map(
    (node) => node?.worldBounds,
  );
  // The y axis points down here. A button at 100 with a height of 40 ends at 140, so the list has
  // to begin below 140, or the two would overlap.
  expect(button!.y + button!.height).toBeLessThan(list!.y);
  run.finger.tap('profile_btn');
  await run.runUntil(() => player().nickName === 'mei' && !run.find('profile_btn'));
});

test.each([
  ['permission', 'refuse'],
  ['permission', 'silence'],
  ['profile', 'silence'],
] as const)(
  '%s, %s: if ByteDance gives no profile, the player who asked for it is told so',
  async (matter, answer) => {
    const { run, standIn } = await PlatformRun.start('bytedance');
    const told = vi.spyOn(Entry.require(TipsManager), 'show');
    standIn.answerNext(matter, answer);
    // This prepares the button, and the tap after it makes the request. The order matters, because
    // a tap before this call would not be connected to the profile.
    void PlatformManager.instance.platform.login(run.find('drawer_btn')!);
    run.finger.tap('drawer_btn');
    await run.runUntil(() => told.mock.calls.length > 0);
    expect(told.mock.calls).toEqual([['profile_failed']]);
  },
);

test.each([
  ['qq', []],
  ['bytedance', [['profile_failed']]],
] as const)(
  'if %s does not answer, the button for the profile can be used again',
  async (host, tips) => {
    const { run, standIn } = await PlatformRun.start(host);
    const told = vi.spyOn(Entry.require(TipsManager), 'show');
    const button = run.find('drawer_btn')!;
    standIn.answerNext('login', 'silence');
    const prompt = promptToShareProfile(button);
    // The click is sent to the node itself, so that it doesn't depend on what lies above the
    // button.
    button.emit('clicked', button.component(Button));
    const begun = clock.time;
    await run.runUntil(() => clock.time > begun + 10);
    // The promise must have settled within the ten seconds above, because nothing moves the time
    // on while it is awaited here. False means that no profile came, and the button is free for
    // another try.
    expect([await prompt, told.mock.calls]).toEqual([false, tips]);
  },
);

test("the host's profile button disappears under any window that opens above it", async () => {
  const platform = await PlatformRun.start('wechat');
  const { run, standIn } = platform;
  // WeChat draws this button itself above the game's canvas, so a window of the game can't cover
  // it. The game must hide it, or a tap meant for the window would ask for the profile.
  const isThere = () =>
    [...standIn.buttons].some(({ kind, isShown }) => kind === 'profile' && isShown);
  run.finger.tap('drawer_btn');
  await run.runUntil(isThere);
  const window = run.controller(CommonViewController);
  window.showTip('');
  await run.runUntil(() => !isThere());
  window.hideView();
  await run.runUntil(isThere);
});

test("the host's button moves to its new place if the window changes its size", async () => {
  const size = { width: 375, height: 812 };
  const { run, standIn } = await PlatformRun.start('wechat', { window: () => size });
  run.finger.tap('drawer_btn');
  await run.runUntil(() => standIn.buttons.size > 1);
  // The window changes as on a phone that is unfolded.
  Object.assign(size, { width: 750, height: 812 });
  // The screen has two pixels for each point of the window: 750 × 812 points are 1500 × 1624
  // pixels. The size of the window is changed first, so that the game reads the new one when it
  // handles this event.
  run.screen.host.resize(1500, 1624);
  run.screen.wait(0.5);
  const place = run.find('look_btn/avatar')!.worldBounds;
  const profile = [...standIn.buttons].find(({ kind }) => kind === 'profile')!.style;
  // The host places its button in points of the window, and the game its avatar in units of the
  // stage, so shares of the width are compared. An avatar at a tenth of the stage needs a left
  // edge of 75 in a window that is 750 wide. The two shares may differ by less than 0.0005.
  expect(profile.left / size.width).toBeCloseTo(place.x / stage.size.width, 3);
});

test("the button of WeChat's club moves with its entry in the list, and disappears with it", async () => {
  const { run, standIn } = await PlatformRun.start('wechat');
  const isThere = () =>
    [...standIn.buttons].some(({ kind, isShown }) => kind === 'club' && isShown);
  run.finger.tap('drawer_btn');
  await run.runUntil(isThere);
  // Makes the list as small as on a short screen.
  const list = run.find('btn_ScrollView')!.component(ScrollView);
  // With this height, the entry of the club lies outside the visible part of the list. The host's
  // button isn't clipped by the list, so the game has to hide it until the entry is scrolled into
  // view.
  list.node.height = 300;
  await run.runUntil(() => !isThere());
  list.scrollToNode(run.find('wx_club')!);
  await run.runUntil(isThere);
});

test.each([{ env: undefined }, { downloadFile() {} }])(
  "a tap on the code of WeChat's players' group saves it, even after a first failure (%#)",
  async (fault) => {
    const { run, standIn } = await PlatformRun.start('wechat');
    onTestFinished(() => void vi.restoreAllMocks());
    // The picture itself doesn't matter here, so loading gives null and no download is needed to
    // show the window. Releasing is replaced as well, since there is no real frame to release.
    vi.spyOn(remoteFrames, 'load').mockResolvedValue(null as never);
    vi.spyOn(remoteFrames, 'release').mockReturnValue();
    const told = vi.spyOn(Entry.require(TipsManager), 'show');
    const wx = Reflect.get(globalThis, 'wx');
    // A shallow copy that must be made before the fault is applied. Assigning it back later
    // restores the missing or silent member, and then the same picture must be saved by a second
    // tap.
    const whole = { ...wx };
    Object.assign(wx, fault);
    run.controller(WxShareViewController).showView(false);
    await run.runUntilShown('share_img');
    run.screen.wait(0.6);
    run.finger.tap('share_img');
    await run.runUntil(() => told.mock.calls.length > 0);
    expect(told).toHaveBeenCalledWith('UI_baocunsb');
    Object.assign(wx, whole);
    run.screen.wait(1);
    run.finger.tap('share_img');
    await run.runUntil(() => standIn.argumentsOfCalls('saveImageToPhotosAlbum').length > 0);
  },
);

test("a text counts as copied even if the host refuses to show a message about it, or doesn't answer", async () => {
  const qq = await PlatformRun.start('qq');
  for (const answer of ['refuse', 'silence'] as const) {
    qq.standIn.answerNext('permission', answer);
    // Needs runUntilSettled, because after `silence` the promise settles only when the game stops
    // waiting for the host. The text is already copied by then, so the result must stay true.
    expect(
      await qq.runUntilSettled(PlatformManager.instance.platform.copyToClipboard('text')),
    ).toBe(true);
  }
  const ios = await PlatformRun.prepare('ios');
  await ios.launch();
  expect(await PlatformManager.instance.platform.copyToClipboard('text')).toBe(true);
});

test.each([
  ['oppo', 'lacks'],
  ['wechat', 'lacks'],
  ['bytedance', 'lacks'],
  ['wechat', 'stays silent about'],
] as const)(
  "if %s can't copy text and %s the customer service, the player can read the address",
  async (host, how) => {
    const { run } = await PlatformRun.start(host, { lacks: ['openCustomerServiceConversation'] });
    const { platform } = PlatformManager.instance;
    // The host was started without the call. For the silent case, a function that doesn't answer
    // is added afterwards, so the game must notice by itself that no chat has opened.
    if (how !== 'lacks') {
      Object.assign(Reflect.get(globalThis, 'wx'), { openCustomerServiceConversation() {} });
    }
    vi.spyOn(platform, 'emailAdress').mockReturnValue('help@lane');
    // With copying ruled out as well, showing the address is the last way to help the player. The
    // known address above makes it recognisable in the label.
    vi.spyOn(platform, 'copyToClipboard').mockResolvedValue(false);
    run.finger.tap('drawer_btn');
    await tapWhenShown(run, 'kefu');
    await run.runUntilShown('tips');
    expect(run.find('tips')!.getComponentsInChildren(Label)[0]?.string).toBe('help@lane');
  },
);

test.each([
  ['wechat', 'wx', 'restartMiniProgram', undefined],
  ['qq', 'qq', 'restartMiniProgram', () => {}],
  ['bytedance', 'tt', 'restartMiniProgramSync', undefined],
  ['bytedance', 'tt', 'restartMiniProgramSync', refuse],
] as const)("%s closes the game if it can't restart it (%#)", async (host, name, restart, call) => {
  const { run, standIn } = await PlatformRun.start(host);
  // Set on the running host: the restart is missing, does nothing or throws. In each case the game
  // has to fall back to closing itself.
  Reflect.set(Reflect.get(globalThis, name), restart, call);
  PlatformManager.instance.platform.restartGame();
  await run.runUntil(() => standIn.argumentsOfCalls('exitMiniProgram').length > 0);
});

test.each([
  ['QH', 'QhSDK.exitGame'],
  ['wz', 'WZSDK.exit'],
  ['taptap', 'TolvSDK.exit'],
])('the game can close the app for %s even if its shell lacks %s', async (channel, exit) => {
  const { standIn } = await PlatformRun.start('android', { channel, lacks: [exit] });
  PlatformManager.instance.platform.exitGame();
  expect(standIn.argumentsOfCalls('NativeUtils.exit')).toHaveLength(1);
});

test.each([
  ['android', 'NativeUtils.exit'],
  ['wechat', 'exitMiniProgram'],
] as const)(
  '%s: a game that is too old closes so that the player can update it, during play and at the start',
  async (host, exit) => {
    const platform = await PlatformRun.start(host);
    const { run, standIn } = platform;
    // Without an id, the fault applies to any kind of request, and 99 times are enough to cover
    // both parts of the test. That is why the second launch meets the same refusal.
    run.server.faults.planFault({ code: pbMsg.EnCode.CODE_INVALID_PB_VERSION, times: 99 });
    const restart = vi.spyOn(PlatformManager.instance.platform, 'restartGame');
    // Sends a request during play, so that the game learns of the refusal without waiting for its
    // next regular save.
    PlayerManager.forceSync();
    await tapWhenShown(run, 'common_view/panel/green_btn');
    await run.runUntil(() => standIn.argumentsOfCalls(exit).length === 1);
    await platform.launch();
    await platform.tapThroughLogin(() => run.find('login_tips_view/panel/again_btn'));
    await tapWhenShown(run, 'login_tips_view/panel/again_btn');
    // The calls are counted across both parts, so the second closing must raise the number from
    // one to two.
    await run.runUntil(() => standIn.argumentsOfCalls(exit).length === 2);
    expect(restart).not.toHaveBeenCalled();
  },
);

test.each(['qq', 'vivo'] as const)(
  '%s restarts the game when a player returns to it after leaving',
  async (host) => {
    const { run, standIn } = await PlatformRun.start(host);
    const { platform } = PlatformManager.instance;
    const restart = vi.spyOn(platform, 'restartGame').mockReturnValue();
    // Registered before leaving, so that the event can't be missed. Leaving alone must not restart
    // the game; only the return may do so.
    const left = new Promise<void>((resolve) => standIn.onHide.add(resolve));
    platform.exitGame();
    await left;
    expect(restart).not.toHaveBeenCalled();
    standIn.showApp();
    await run.runUntil(() => restart.mock.calls.length > 0);
  },
);

test.each([
  ['wechat', 'createGameClubButton'],
  ['qq', 'showShareMenu'],
  ['qq', 'getLaunchOptionsSync'],
  ['huawei', 'getLaunchOptionsSync'],
  ['wechat', 'getSystemInfoSync'],
  ['bytedance', 'getGameRecorderManager'],
  ['wechat', 'onShow'],
  ['vivo', 'onHide'],
] as const)('%s opens the game even if it lacks %s', async (host, call) => {
  const { run } = await PlatformRun.start(host, { lacks: [call] });
  await run.runUntilShown('drawer_btn');
});

test('ByteDance opens the game even if it refuses to record', async () => {
  const platform = await PlatformRun.prepare('bytedance');
  // Replaces the step that starts the app, because the global object of the host can be changed at
  // that point, before the game asks for a recorder.
  vi.spyOn(platform.standIn, 'startApp').mockImplementation(() => {
    Object.assign(Reflect.get(globalThis, 'tt'), { getGameRecorderManager: refuse });
  });
  await platform.openAndLogIn();
});

test.each([refuse, () => ({ hide: refuse })])(
  "the game continues without the button of WeChat's club if WeChat refuses to create it (%#)",
  async (createGameClubButton) => {
    // Started without the call, so that no button exists yet. Then a broken one is added: it
    // throws either when the button is created, or when the created button is to be hidden.
    const { run } = await PlatformRun.start('wechat', { lacks: ['createGameClubButton'] });
    Object.assign(Reflect.get(globalThis, 'wx'), { createGameClubButton });
    const { platform } = PlatformManager.instance;
    expect(platform.createGameClubBtn(run.find('drawer_btn')!)).toBe(false);
  },
);

test.each([
  ['fail cancel', [], 'perk_claim'],
  ['fail', [['share_failed']], 'qq_share_go'],
] as const)(
  'after a share that ends with "%s", the messages are %j, and the button says %s',
  async (errMsg, tips, next) => {
    const { run } = await PlatformRun.start('qq');
    const told = vi.spyOn(Entry.require(TipsManager), 'show');
    // Answers through the callback for failures with the text from the row. A text that ends with
    // "cancel" still leads to the claim without a message, while a plain failure keeps the button
    // for sharing.
    const shareAppMessage: HostCall = ({ fail }) => fail?.({ errMsg });
    Object.assign(Reflect.get(globalThis, 'qq'), { shareAppMessage });
    const daily = Entry.require(QqShareViewController);
    daily.showView();
    await tapWhenShown(run, 'action_btn');
    await run.runPastFirstFrames();
    expect([told.mock.calls, daily.buttonAction.text]).toEqual([tips, next]);
  },
);

test.each(['oppo', 'ios'] as const)(
  'if %s does not report that the player has returned to the game, the first touch does',
  async (name) => {
    const { run, standIn } = await PlatformRun.start(name);
    const back = vi.fn();
    host().events.on('show', back);
    standIn.hideApp();
    // A touch directly after leaving must not count as a return. Two seconds later, the first of
    // two taps reports it and the second must not report it again.
    run.finger.tap('drawer_btn');
    expect(back).not.toHaveBeenCalled();
    run.screen.wait(2);
    for (let tap = 0; tap < 2; tap++) run.finger.tap('drawer_btn');
    expect(back).toHaveBeenCalledOnce();
  },
);

test('ByteDance shares a recording of more than three seconds, and only once', async () => {
  const { run } = await PlatformRun.start('bytedance');
  const recorder = mainPorts.recorder!;
  // Records for the given time and returns whether that was long enough. The entries of the arrays
  // below are evaluated from left to right, so each share refers to the recording before it: 2.9
  // seconds can't be shared, and 3.2 seconds can, but the second attempt fails.
  const record = (seconds: number) => {
    recorder.start();
    run.screen.wait(seconds);
    return recorder.stopAndCheckLength();
  };
  expect([await record(2.9), await recorder.share()]).toEqual([false, false]);
  expect([await record(3.2), await recorder.share(), await recorder.share()]).toEqual([
    true,
    true,
    false,
  ]);
});

test('a recording that ByteDance never starts is not reported as too short', async () => {
  const recorder = new Recorder({ start: refuse, stop() {}, onStart() {}, onStop() {} });
  recorder.start();
  // Null differs from false, which a recording of 2.9 seconds gives. The caller can thus tell a
  // recording that doesn't exist from one that is too short.
  expect(await recorder.stopAndCheckLength()).toBeNull();
});

test("the app store's reviewer can sign in with Apple, can't buy, and can delete the account", async () => {
  const platform = await PlatformRun.prepare('ios');
  const { run } = platform;
  await run.stopServer();
  await run.startServer({ inReview: ['ios:2.2.1'] });
  await platform.openAndLogIn();
  await platform.skipGuidesAndReopenElsewhere();
  const { userId } = player();
  expect(platform.standIn.argumentsOfCalls('AppleLogin.login')).toHaveLength(1);
  const adapter = PlatformManager.instance.platform;
  expect(adapter.isPayEnabled()).toBe(false);
  // The notice about exchange codes is missing, because their button is missing during a review,
  // too.
  expect(NoticeBoard.instance.notices.map(({ id }) => id)).toEqual(['opening']);

  const restart = vi.spyOn(adapter, 'restartGame');
  run.finger.tap('drawer_btn');
  await tapWhenShown(run, 'logout');
  await tapWhenShown(run, 'green_btn');
  await run.runUntil(() => restart.mock.calls.length > 0);
  // Hiding the app is a moment at which a game may save. The data of the deleted player must not
  // be written back to the phone, so the storage has to be empty even after this.
  platform.standIn.hideApp();
  expect(host().preferences.keys()).toEqual([]);
  await platform.openAndLogIn();
  expect(player().userId).not.toBe(userId);
});

test("an app can pay and log in through WeChat, and play TopOn's videos", async () => {
  const platform = await PlatformRun.start('android');
  // These calls replace the channels that were set up during the start, so they must come before
  // the login, the purchase and the video that use them.
  SDKManager.Login.setup([{ channel: LoginChannel.Wechat }]);
  SDKManager.Pay.setup({ channel: PayChannel.WeChat });
  SDKManager.Ad.setup([{ channel: AdChannel.TopOn }]);
  expect(await SDKManager.Login.anyAgent()?.login()).toEqual({ code: platform.standIn.loginProof });
  const before = diamonds();
  await platform.runUntilSettled(buy());
  expect(diamonds()).toBe(before + Number(good().itemsnum));
  expect(await platform.runUntilSettled(earnByVideoOrCoupon(RewardAdSpot.SignIn, () => {}))).toBe(
    true,
  );
});
