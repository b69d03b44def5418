/*
 * Checks the ways in which gifts and invitations reach a player: mail, notices, exchange codes,
 * invited friends, the greeting after a long absence and the players' group. The hooks give each
 * test a fresh run in the shared variable `run`, which the helpers read whenever they are called.
 * Most tests trigger a claim, by tap or by a direct call, and compare the player's energy before
 * and after. Reopening the game and planning lost messages show whether the game and the server
 * still agree afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ExchangeCodeViewController } from '../../src/activities/exchange-code/exchange-code-view-controller';
import { redeemAndShowGifts } from '../../src/activities/exchange-code/redeem-code';
import { TapEnterGroupDailyShowViewController } from '../../src/activities/group/tap-enter-group-daily-show-view-controller';
import { Invitations } from '../../src/activities/invite/invitations';
import { InviteViewController } from '../../src/activities/invite/invite-view-controller';
import { MailViewController } from '../../src/activities/mail/mail-view-controller';
import { Mailbox } from '../../src/activities/mail/mailbox';
import { NoticeBoard } from '../../src/activities/notice/notice-board';
import { giftsOfAllDays, returningData } from '../../src/activities/returning/returning-gifts';
import {
  ReturningOpenType,
  ReturningViewController,
} from '../../src/activities/returning/returning-view-controller';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { DayChangeEvent, TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { boundsOf, clock, EditBox, host, Label } from '../../src/engine';
import { SDKManager } from '../../src/platform/sdk-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkConfiguration } from '../../src/protocol/network-configuration';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { NetworkSession } from '../../src/protocol/network-session';
import { RedDotManager, RedDotType } from '../../src/ui';
import { GameRun } from './start-game';

const { EnCode, EnMid } = pbMsg;

let run: GameRun;
beforeEach(async () => {
  run = await GameRun.start();
});
// Spies are put back here, so tests can leave them in place even when an expectation fails
// halfway.
afterEach(async () => {
  vi.restoreAllMocks();
  await run.close();
});

const energy = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Power);
const textOf = (path: string) => run.find(path)?.getComponent(Label)?.string;

/**
 * Waits for the node, then runs 30 frames of 1/60 second, half a second in all, so that a window
 * which is still moving can come to rest. The node is looked up again afterwards because it may
 * have been replaced meanwhile.
 */
async function tap(path: string): Promise<void> {
  await run.runUntil(() => run.find(path));
  for (let frame = 0; frame < 30; frame++) clock.runFrame(1 / 60);
  run.finger.tap(run.find(path) ?? path);
}

/**
 * Keeps the game running while `work` is pending. `finally` sets the flag on a rejection too, so a
 * failed request ends the wait instead of stretching it.
 */
async function runUntilSettled(work: Promise<unknown>): Promise<void> {
  let isOver = false;
  void work.finally(() => {
    isOver = true;
  });
  await run.runUntil(() => isOver);
}

test("the welcome mail can be read, claimed and deleted, and doesn't return after a restart", async () => {
  const before = energy();
  expect(RedDotManager.showFactor(RedDotType.Email)).toBe(true);
  run.controller(MailViewController).showView();
  await tap('open_btn');
  await tap('reward_btn');
  await tap('take/click_btn');
  await run.runUntil(() => !run.find('reward_view'));
  expect([energy() - before, RedDotManager.showFactor(RedDotType.Email)]).toEqual([30, false]);
  await tap('delete_btn');
  await run.runUntil(() => run.find('mail_view/panel/empty'));
  // Reopening loads the mail again, which shows that the deletion and the claim hold beyond the
  // memory of the first session.
  await run.open();
  expect([energy() - before, Mailbox.instance.mails]).toEqual([30, []]);
});

/**
 * Claims each message separately and all at the same time. This and `takeNotice` are functions so
 * that the list is read at the moment of the call; after a restart it is a new one.
 */
const takeMail = () =>
  Promise.all(Mailbox.instance.mails.map((one) => Mailbox.instance.claimGift(one)));
const takeNotice = () =>
  Promise.all(NoticeBoard.instance.notices.map((one) => NoticeBoard.instance.claimGift(one)));

// Each row gives the name for the title, the message whose reply gets lost, the energy the gift is
// worth, and the way to take it.
test.each([
  ['a mail', EnMid.MID_NC_TAKE_EMAIL, 30, takeMail],
  ['taking all mail', EnMid.MID_NC_TAKE_ALL_EMAIL, 30, () => Mailbox.instance.claimAllGifts()],
  ['a notice', EnMid.MID_NC_TAKE_NOTICE, 20, takeNotice],
  ['a code', EnMid.MID_NC_CD_KEY_REWARD, 30, () => redeemAndShowGifts('lane 888')],
])(
  '%s pays once, even after a lost reply, a restart and a double tap',
  async (_, id, gift, take) => {
    const before = energy();
    // Only the reply is lost, so the server may have booked the gift while the energy in the game
    // stays the same. The next claim has to deliver that gift, not a second one.
    run.server.faults.planFault({ id, lost: 'reply' });
    await runUntilSettled(take());
    expect(energy()).toBe(before);
    await run.open();
    // Two claims start together like a double tap, and between them they may add the gift only
    // once.
    await runUntilSettled(Promise.all([take(), take()]));
    expect(energy()).toBe(before + gift);
    // Syncs before the second restart, so that the last claim is made against a saved state that
    // already contains the gift.
    PlayerManager.forceSync();
    await run.open();
    await runUntilSettled(take());
    expect(energy()).toBe(before + gift);
  },
);

test.each([
  ['a mail', 30, takeMail],
  ['taking all mail', 30, () => Mailbox.instance.claimAllGifts()],
  ['a notice', 20, takeNotice],
])(
  "a newer game's reward is not lost: %s can't be claimed until the game is updated",
  async (_, gift, take) => {
    const before = energy();
    // The notices aren't there right after the start. Without this wait the loop could miss them,
    // and their claim would have nothing to refuse.
    await run.runUntil(() => NoticeBoard.instance.notices.length > 0);
    for (const { rewards } of [...Mailbox.instance.mails, ...NoticeBoard.instance.notices]) {
      // The extra reward goes only into the game's own copy of the messages. The server's copy
      // stays as it was, so the messages loaded after the restart can be claimed.
      (rewards as pbMsg.RewardItem[]).push(pbMsg.RewardItem.create({ type: 99, amount: 1 }));
    }
    await runUntilSettled(take());
    // The second attempt shows that the first refusal left nothing half done that would now let
    // the gift through.
    await runUntilSettled(take());
    expect(energy()).toBe(before);
    // Restarts the game, which then counts as updated.
    await run.open();
    await runUntilSettled(take());
    expect(energy()).toBe(before + gift);
  },
);

test('a message with two codes pays one of them per attempt, even if the attempts follow quickly', async () => {
  const results: unknown[] = [];
  const message = '礼物：LANE888 和 EARLYBIRD';
  const taps = async () => {
    // Each attempt waits for the result of the one before, but without any pause. Three attempts
    // for two codes give two successes, reported as 0, and then the code for a repeated use.
    for (let tap = 0; tap < 3; tap++) results.push(await redeemAndShowGifts(message));
  };
  await runUntilSettled(taps());
  expect(results).toEqual([0, 0, EnCode.CODE_CD_KEY_USE_REPEAT]);
});

test('the window for exchange codes says what went wrong', async () => {
  run.controller(ExchangeCodeViewController).showView();
  // Types a code, confirms it and waits for exactly the given prompt. Waiting for the text is the
  // check itself: a different prompt lets the wait run out.
  const enter = async (code: string, prompt: string) => {
    await run.runUntil(() => run.find('editbox'));
    Object.assign(run.find('editbox')?.component(EditBox) ?? {}, { text: code });
    await tap('reward_btn');
    await run.runUntil(() => textOf('prompt') === prompt);
  };
  // A single space counts as no input, so the prompt asks for a code first.
  await enter(' ', '请先输入兑换码');
  await enter('betatea', '兑换码已过期');
  // Losing the request makes a valid code fail for lack of a connection, which needs a prompt of
  // its own.
  run.server.faults.planFault({ id: EnMid.MID_NC_CD_KEY_REWARD, lost: 'request' });
  await enter('lane888', '没连上网络，请稍后再试');
  // The earlier error disappears as soon as the next attempt starts.
  await tap('reward_btn');
  await run.runUntil(() => !run.find('prompt'));
});

test('a friend who opens the copied link completes the first step, and its reward can be claimed', async () => {
  const copy = vi.spyOn(host().device, 'copyText');
  const window = run.controller(InviteViewController);
  window.showView(undefined);
  await tap('invite_btn');
  await run.runUntil(() => copy.mock.calls.length > 0);
  // The link is the last word of the copied text, so whatever stands before the last space is
  // dropped.
  const link = new URL(copy.mock.calls[0]?.[0].split(' ').at(-1) ?? '');

  // A second session with its own configuration plays the friend. The inviter's id has to be added
  // before the login, since that is the request which carries it.
  const friend = new NetworkSession(new NetworkConfiguration(DefaultBaseURL));
  friend.configuration.addParamerter('inviteUid', link.searchParams.get('inviteUid') ?? '');
  await runUntilSettled(friend.POST(EnMid.MID_NC_VISITOR_LOGIN).sendAsync());

  const before = energy();
  // Shows the window again after the friend's login, so that it can offer the reward for the
  // completed step.
  window.showView(undefined);
  await run.runUntil(() => run.find('claim_btn'));
  // These failures make the reward arrive late. The window then gets no other sign that the reward
  // was claimed.
  run.server.faults.planFault({
    id: EnMid.MID_NC_GET_FRIEND_INVITE_REWARD,
    lost: 'reply',
    times: 2,
  });
  run.server.faults.planFault({ id: EnMid.MID_NC_FRIEND_INVITE_DATA, lost: 'request' });
  await tap('claim_btn');
  await run.tapThroughRewards();
  await run.runUntil(() => run.find('invite_row/done'));
  expect([Invitations.instance.inviteCount, energy() - before]).toEqual([1, 100]);
});

// The same greeting has to appear in two ways: through a full restart, or through the event for a
// new day in a game that was never closed.
test.each([
  ['opens the game', () => run.open()],
  ['finds the game still open', () => EventManager.dispatch(DayChangeEvent)],
])(
  'a player who returns after a week and %s is greeted, and can claim the daily gifts',
  async (_, wake) => {
    const { playerData, resData } = PlayerManager.instance.userData;
    Object.assign(playerData, { level: 2, noviceGuideOver: true });
    // Eight days, one more than the week in the title, so the absence is clearly long enough.
    resData.loginTime = TickManager.timestamp - 8 * 86_400;
    // Without this sync the restart could load the old login time and level, and the player
    // wouldn't count as returning.
    PlayerManager.forceSync();
    await wake();
    // Taps the card of the second day first. It must claim nothing, and the window offers no close
    // button while today's gift is waiting.
    await tap('sigin_item1');
    expect([returningData().signinDays, run.find('returning_view/panel/close_btn')]).toEqual([
      0,
      null,
    ]);
    const before = energy();
    await tap('sigin_item0');
    await tap('take/click_btn');
    await run.runUntil(() => !run.find('reward_view'));
    const tip = vi.spyOn(Entry.require(TipsManager), 'show');
    // The second card is still not due after the first gift: the tap brings up one tip, while the
    // day count stays at 1 and the energy at 100 more than before.
    await tap('sigin_item1');
    expect([returningData().signinDays, energy() - before]).toEqual([1, 100]);
    expect(tip).toHaveBeenCalledOnce();
    await tap('returning_view/panel/close_btn');
    await run.runUntil(() => !run.find('returning_view'));
  },
);

test("each day's gifts for returning players fit on the card of that day", async () => {
  run.controller(ReturningViewController).showView(ReturningOpenType.Entrance);
  await run.runUntilShown('returning_view');
  // Lets the opening movement finish, because the bounds compared below are measured on the
  // screen.
  run.screen.wait(1);
  const overhangs = giftsOfAllDays().map((_, day) => {
    const card = run.find(`sigin_item${day}/face`)!;
    const tiles = card.child('gifts').children.map(({ worldBounds }) => worldBounds);
    // Compares the width of the box around all tiles with the card, so a row of gifts that sticks
    // out on either side is noticed once it is wider than the card.
    return boundsOf(tiles).width > card.worldBounds.width;
  });
  expect(overhangs).not.toContain(true);
});

test("a tap on the text that asks for a tap claims today's gift, like a tap on the gift's card", async () => {
  // One gift was claimed a day ago, so the second is due today and the count must go from 1 to 2.
  const signinTime = TickManager.timestamp - 86_400;
  Object.assign(returningData(), { initiate: true, signinDays: 1, signinTime });
  run.controller(ReturningViewController).showView(ReturningOpenType.Popup);
  await tap('returning_view/panel/tip_label');
  await run.runUntilShown('reward_view');
  expect(returningData().signinDays).toBe(2);
});

test('the greeting can be closed again after the server has corrected a clock that was a day ahead', async () => {
  const now = TickManager.timestamp;
  Object.assign(returningData(), { initiate: true, signinDays: 1, signinTime: now });
  // The gift was claimed at `now`, but the clock then says that a day has passed. The next gift
  // seems due, and the close button is hidden until the clock is set back.
  TickManager.syncTimestamp(now + 86_400);
  run.controller(ReturningViewController).showView(ReturningOpenType.Popup);
  await run.runUntilShown('returning_view');
  expect(run.find('returning_view/panel/close_btn')).toBeNull();
  TickManager.syncTimestamp(now);
  await tap('returning_view/panel/close_btn');
  await run.runUntil(() => !run.find('returning_view'));
});

test("a build with a players' group invites players once a day, until they have followed the link", async () => {
  const groupUrl = 'https://example.com/group';
  const group = run.controller(TapEnterGroupDailyShowViewController);
  const openUrl = vi.spyOn(host().device, 'openUrl');
  expect(group.canShowView()).toBe(false);
  // `&&=` assigns only if there is SDK information, and the spread keeps its other fields. The
  // group's address is what turns the invitation on.
  SDKManager.sdkInfo &&= { ...SDKManager.sdkInfo, groupUrl };
  expect(group.canShowView()).toBe(true);

  await tap('entrance_2037');
  await run.runUntil(() => !group.canShowView());
  // Clears the memory of today's showing, as if a new day had begun, so the invitation may appear
  // again.
  group.resetTapOpenCache();
  expect(group.canShowView()).toBe(true);
  await tap('link_btn');
  group.resetTapOpenCache();
  // After the link has been followed, the same reset no longer brings the invitation back. The
  // nested arrays mean one call with one argument, the group's address.
  expect([openUrl.mock.calls, group.canShowView()]).toEqual([[[groupUrl]], false]);
});
