/*
 * Logs players in on a simulated iPhone and checks by the player's id that they come back to the
 * right game. `prepareIPhone` supplies the steps: `start` launches the app and reports the login
 * buttons, `tap` chooses one, and `enter` waits for the game and returns the id. Between these
 * steps, the tests install or remove WeChat, change the device, put the version in review, or
 * restore an older server. A later `start` then shows what the phone and the server still know.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { ShopModel } from '../../src/config/models';
import { Entry } from '../../src/core/entry';
import { TipsManager } from '../../src/core/tips-manager';
import { clock } from '../../src/engine';
import { purchase } from '../../src/platform/pay/purchase';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { fileFaults } from '../support/file-faults';
import { PlatformRun } from './platform-run';

/**
 * Read anew at each call, because a login can put another player's data in place.
 */
const player = () => PlayerManager.instance.userData.playerData;

/** Prepares an iPhone on which nobody has played yet. */
async function prepareIPhone() {
  // The platform gets a function that reads this object, so a test can install or remove WeChat
  // later by setting the field.
  const phone = { hasWechat: true };
  const platform = await PlatformRun.prepare('ios', { hasWechat: () => phone.hasWechat });
  const { run } = platform;
  // The names come out in this fixed order, wherever the buttons are on the screen. The expected
  // lists rely on it.
  const offers = () =>
    ['back', 'guest', 'wechat', 'apple'].filter((name) => run.find(`${name}Button`));

  return {
    phone,
    platform,
    run,
    offers,

    /**
     * Starts the app, and returns the names of the login buttons. The list is empty if the player
     * is logged in without them.
     */
    async start(): Promise<string[]> {
      await platform.launch();
      await platform.tapThroughLogin(() => run.game || offers().length > 0);
      // The wait above ends with the first button found. This pause gives the others time to
      // appear before they are listed.
      run.screen.wait(0.6);
      return offers();
    },

    async tap(name: string): Promise<void> {
      await run.runUntilShown(name);
      run.screen.wait(0.6);
      run.finger.tap(name);
    },

    /** Waits until the game is open, and returns the player's id. */
    async enter(): Promise<string> {
      await run.runUntil(() => run.game);
      // Lets the player's data be saved before a test goes on to restart the app or change the
      // device.
      await platform.runUntilSettled(PlayerManager.flush());
      return player().userId;
    },

    /**
     * Leaves the app, calls `change`, and returns to the app. Returns the names of the login
     * buttons.
     */
    async leaveFor(change: () => void): Promise<string[]> {
      // The change happens while the app is in the background, so the buttons can follow it only
      // if the game looks again on its return.
      platform.standIn.hideApp();
      change();
      platform.standIn.showApp();
      run.screen.wait(0.6);
      return offers();
    },

    // Restarts the server with or without this version in review. The app keeps running, so a test
    // calls `start` afterwards to see the effect.
    async review(isInReview: boolean): Promise<void> {
      await run.stopServer();
      await run.startServer(isInReview ? { inReview: ['ios:2.2.1'] } : {});
    },
  };
}

test('a guest can use WeChat as soon as it is installed, and keeps the same game', async () => {
  const { phone, platform, start, tap, enter, leaveFor } = await prepareIPhone();
  phone.hasWechat = false;
  expect(await start()).toEqual(['guest']);
  expect(await leaveFor(() => (phone.hasWechat = true))).toEqual(['wechat']);
  expect(await leaveFor(() => (phone.hasWechat = false))).toEqual(['guest']);
  await tap('guestButton');
  const guest = await enter();
  // The array is evaluated from left to right, so the app starts before `enter` waits. The empty
  // list means that the guest was logged in without a choice.
  expect([await start(), await enter()]).toEqual([[], guest]);

  phone.hasWechat = true;
  // Now that WeChat is there, the guest is offered it at the start. The back button continues as
  // the guest and leaves the offer open for the next start.
  expect(await start()).toEqual(['back', 'wechat']);
  await tap('backButton');
  expect(await enter()).toBe(guest);
  await start();
  await tap('wechatButton');
  expect(await enter()).toBe(guest);
  expect([await start(), await enter()]).toEqual([[], guest]);

  // The new device no longer knows the guest. The same id can then come only from the link that
  // the server made with WeChat.
  await platform.closeAndChangeDevice();
  expect(await start()).toEqual(['wechat']);
  await tap('wechatButton');
  expect(await enter()).toBe(guest);
});

test('a restored server that only knows the guest learns the WeChat account again', async () => {
  const { platform, run, start, tap, enter, review } = await prepareIPhone();
  await review(true);
  await start();
  await tap('guestButton');
  const guest = await enter();
  // Taken while the server knows the guest but no WeChat account. Calling `restore` later brings
  // this state back.
  const restore = await run.backUpServer();
  await review(false);
  await start();
  await tap('wechatButton');
  expect(await enter()).toBe(guest);
  await restore();
  // The phone still gets the player in without buttons right after the restore. The next start
  // offers WeChat again, so that the link can be made a second time.
  expect([await start(), await enter()]).toEqual([[], guest]);
  expect(await start()).toEqual(['back', 'wechat']);
  await tap('wechatButton');
  expect(await enter()).toBe(guest);
  await platform.closeAndChangeDevice();
  await start();
  await tap('wechatButton');
  expect(await enter()).toBe(guest);
});

test("a guest who had played before on another phone gets the earlier game back through WeChat, and is asked before the guest's game is left", async () => {
  const { phone, platform, run, start, tap, enter, review } = await prepareIPhone();
  await start();
  await tap('wechatButton');
  const regular = await enter();
  player().level = 9;
  // The game is already open, so this call serves to save level 9 before the device changes.
  await enter();

  await platform.closeAndChangeDevice();
  phone.hasWechat = false;
  await start();
  await tap('guestButton');
  const guest = await enter();
  expect(guest).not.toBe(regular);
  phone.hasWechat = true;
  // The order matters. Staying keeps the guest at level 1, so the next start makes the same offer
  // again. Changing to the account leads to level 9 and ends the offers.
  for (const [answer, uid, level] of [
    ['stay_btn', guest, 1],
    ['account_btn', regular, 9],
  ] as const) {
    expect(await start()).toEqual(['back', 'wechat']);
    await tap('wechatButton');
    await tap(answer);
    expect([await enter(), player().level]).toEqual([uid, level]);
  }
  // While a version is in review, other players can't use WeChat for a new login.
  await review(true);
  expect([await start(), await enter()]).toEqual([[], regular]);
  await platform.closeAndChangeDevice();
  expect(await start()).toEqual(['guest', 'apple']);
  expect(run.logged).toEqual([]);
});

test('a player who logged in with Apple during a review keeps the same game with WeChat afterwards', async () => {
  const { platform, start, tap, enter, review } = await prepareIPhone();
  await review(true);
  await start();
  await tap('appleButton');
  const uid = await enter();
  // During the review, WeChat is not offered although it is installed. After the review, it takes
  // the place of Apple for the same player.
  expect(await start()).toEqual(['back', 'apple']);
  await review(false);
  expect(await start()).toEqual(['back', 'wechat']);
  await tap('wechatButton');
  expect(await enter()).toBe(uid);
  await platform.closeAndChangeDevice();
  await start();
  await tap('wechatButton');
  expect(await enter()).toBe(uid);
});

test('a guest whose WeChat login is refused can still continue as a guest', async () => {
  const { phone, run, start, offers, tap, enter } = await prepareIPhone();
  phone.hasWechat = false;
  await start();
  await tap('guestButton');
  const guest = await enter();
  phone.hasWechat = true;
  await start();
  const told = vi.spyOn(Entry.require(TipsManager), 'show');
  const { MID_NC_WX_AUTH_LOGIN: id } = pbMsg.EnMid;
  // Makes the server refuse the WeChat login with an error code. The guest's own login is not
  // touched.
  run.server.faults.planFault({ id, code: pbMsg.EnCode.CODE_WX_AUTH_FAIL });
  await tap('wechatButton');
  await run.runUntil(() => told.mock.calls.length > 0);
  run.screen.wait(0.6);
  // The player is told exactly once, and both buttons are back. Without them, the guest would be
  // stuck after the refusal.
  expect([told.mock.calls, offers()]).toEqual([[['loading_sign_in']], ['back', 'wechat']]);
  await tap('backButton');
  expect(await enter()).toBe(guest);
});

test('players who choose how to log in have to agree to the terms below the buttons first', async () => {
  const { phone, platform, run, offers, tap } = await prepareIPhone();
  phone.hasWechat = false;
  // Doesn't use `start`, because that taps through the login by itself and would skip the steps
  // checked here.
  await platform.launch();
  await tap('agree_btn');
  await run.runUntil(() => offers().length > 0 && !run.find('progress'));
  // The terms count as accepted after `agree_btn`, so this tap withdraws the consent, and the
  // guest button brings up the reminder. The second tap on the toggle gives the consent back.
  await tap('toggleButton');
  await tap('guestButton');
  await run.runUntilShown('login_tips_view');
  await tap('close_btn');
  await tap('toggleButton');

  // The tap must have an effect at once, and not only when the server replies.
  fileFaults.set(DefaultBaseURL, { after: 6 });
  onTestFinished(() => fileFaults.clear());
  await tap('guestButton');
  const tapped = clock.time;
  await run.runUntil(() => run.find('progress') && offers().length === 0);
  expect(clock.time - tapped).toBeLessThan(1);
  await run.runUntil(() => run.game);
});

test.each([
  ['the account to which the guest changes', true],
  ['the next player on the phone', false],
])(
  "if a guest's purchase was never finished, the same goods can still be sold to %s",
  async (_, goesOver) => {
    const { phone, platform, run, start, tap, enter } = await prepareIPhone();
    const good = () => ShopModel.getModelById('1090201')!;
    const diamonds = () => balanceOf(ResourceType.Diamond);
    const buy = () =>
      platform.runUntilSettled(purchase(pbMsg.EnPayPointType.POINT_SHOP, good(), { details: '' }));
    await start();
    await tap('wechatButton');
    await enter();

    await platform.closeAndChangeDevice();
    phone.hasWechat = false;
    await start();
    await tap('guestButton');
    await enter();
    // The server handles the request to finish the purchase, but its reply is lost, also when it
    // is repeated. The purchase stays open on the phone, though `buy` already reports success.
    run.server.faults.planFault({
      id: pbMsg.EnMid.MID_NC_IAP_FINISH_BUY,
      lost: 'reply',
      times: 99,
    });
    expect(await buy()).toBe(true);
    phone.hasWechat = goesOver;
    // The next player uses a changed device, while the guest who moves to the account stays on the
    // same one.
    if (!goesOver) await platform.closeAndChangeDevice();
    await start();
    // From here on, replies arrive again, so the login and the second purchase run normally.
    run.server.faults.cancelPlanned();
    await tap(goesOver ? 'wechatButton' : 'guestButton');
    // The WeChat account already has a game of its own from the first login, so the player is
    // asked which one to keep.
    if (goesOver) await tap('account_btn');
    await enter();
    // Read after the login, so that diamonds credited for the first purchase are left out. The
    // second purchase must add its amount exactly once.
    const before = diamonds();
    expect([await buy(), diamonds() - before]).toEqual([true, Number(good().itemsnum)]);
  },
);
