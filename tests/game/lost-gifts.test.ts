/*
 * Checks that a gift which the server has paid, but which a device doesn't know of, is delivered
 * again and counted once. Two devices of one account take turns: `playOffline` lets their records
 * drift apart, and `continueOn` brings one of them back with its faults removed. The coins tell
 * whose record is in use, and the energy tells whether the prize is in it. Many expectations rely
 * on arrays being evaluated from left to right: the balances come from before `claimAllMails`, its
 * result from afterwards.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { redeemAndShowGifts } from '../../src/activities/exchange-code/redeem-code';
import { Invitations } from '../../src/activities/invite/invitations';
import { InviteStatus } from '../../src/activities/invite/invite-status';
import { Mailbox } from '../../src/activities/mail/mailbox';
import { NoticeBoard } from '../../src/activities/notice/notice-board';
import { JigsawController } from '../../src/events/jigsaw/jigsaw-controller';
import { receiveJigsaw } from '../../src/events/jigsaw/jigsaw-gifts';
import { PlayerManager } from '../../src/player/player-manager';
import { OrderType, ResourceType } from '../../src/player/resource-type';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { Friend } from '../../tools/bot/friend';
import type { Fate, Phone } from '../../tools/bot/phone';
import { Session } from '../../tools/bot/session';
import { passSeconds, startSessionWithoutEvents } from '../support/shopper';

const { Coin, Power } = ResourceType;

let session: Session;
let phone: Phone;
let tablet: Phone;
/** The player's energy without and with the prize. */
let [before, after] = [0, 0];

beforeEach(async () => {
  session = await startSessionWithoutEvents();
  phone = session.phone;
  tablet = session.createPhone();
  // The invited friend makes a step of the invitations reachable, which `sendClaim` needs in order
  // to find something to claim.
  await Friend.invitedBy(PlayerManager.instance.userData.userId, phone.server);
  before = balanceOf(Power);
  after = before + 100;
});
afterEach(() => session.end());

/** Puts the current device away, and continues on `device`. */
async function continueOn(device: Phone): Promise<void> {
  // Ends an offline period as well, so the device can reach the server when the game starts there.
  // Tests also pass the device already in use, just to start the game again.
  device.clearFaults();
  await session.switchTo(device, session.account, 'another phone');
  await passSeconds(session, 2);
}

/**
 * Plays offline, and saves this many times. The server doesn't get these saves until the player
 * returns to this device.
 */
function playOffline(saves: number): void {
  session.phone.offlineUntil = Number.POSITIVE_INFINITY;
  for (let save = 0; save < saves; save++) {
    // One coin for each save, so the number of coins later shows how many of these saves a record
    // contains.
    PlayerManager.instance.userResData.addResource(Coin, 1);
    PlayerManager.forceSync();
  }
}

async function claimPrize(fate?: Fate): Promise<void> {
  // The refresh is awaited together with the passing of time, because the session's time has to
  // move on for an answer to arrive.
  await Promise.all([Invitations.instance.tryRefresh(), passSeconds(session, 2)]);
  sendClaim(fate);
}

function sendClaim(fate: Fate = 'fine'): void {
  // The fate must be queued before the claim is sent. No other request may come in between, or it
  // would take this fate.
  session.phone.fates.push(fate);
  // A step with this status must already be loaded, so a refresh has to come first; without one,
  // `step` would be undefined.
  const step = Invitations.instance.steps.find(({ status }) => status === InviteStatus.Reached);
  void Invitations.instance.claimStep(step!);
}

/** Claims all mails except the welcome mail, and returns the player's energy afterwards. */
async function claimAllMails(): Promise<number> {
  await Promise.all([Mailbox.instance.tryRefresh(), passSeconds(session, 2)]);
  const letters = Mailbox.instance.mails.filter(({ id }) => !id.endsWith('welcome'));
  // If there are no such letters, nothing is claimed and the balance stays the same. The tests use
  // this to show that a prize isn't paid again.
  for (const letter of letters) void Mailbox.instance.claimGift(letter);
  await passSeconds(session, 2);
  return balanceOf(Power);
}

test('a prize that was claimed on the tablet is in the record once, whichever device the player continues on', async () => {
  playOffline(20);
  await continueOn(tablet);
  await claimPrize();
  await passSeconds(session, 2);
  expect([balanceOf(Coin), await claimAllMails()]).toEqual([0, after]);

  // These 60 coins stay on the tablet. The phone comes back with its own 20 and gets the prize by
  // mail; after 100 more it has 120, while the tablet still shows 60.
  playOffline(60);
  await continueOn(phone);
  expect([balanceOf(Coin), balanceOf(Power), await claimAllMails()]).toEqual([20, before, after]);
  playOffline(100);
  await continueOn(tablet);
  expect([balanceOf(Coin), await claimAllMails()]).toEqual([60, after]);
  await continueOn(phone);
  expect([balanceOf(Coin), await claimAllMails()]).toEqual([120, after]);
});

test("the reply to a request of the tablet isn't taken for one to the phone, even if both have saved the same version of the record", async () => {
  await passSeconds(session, 5);
  await continueOn(tablet);
  await continueOn(phone);
  await Promise.all([Invitations.instance.tryRefresh(), passSeconds(session, 5)]);
  phone.offlineUntil = Number.POSITIVE_INFINITY;
  PlayerManager.instance.userResData.addResource(Coin, 50);
  sendClaim('lost');
  await passSeconds(session, 1);
  playOffline(1);
  await continueOn(tablet);
  await claimPrize('unanswered');
  tablet.offlineUntil = Number.POSITIVE_INFINITY;
  await continueOn(phone);
  // The 50 coins from before the lost claim and the one from the offline save exist only on the
  // phone, so a record taken from the tablet's claim would lack them.
  expect(balanceOf(Coin)).toBe(51);
});

test('a prize that never reached the phone is delivered by mail when the player continues there', async () => {
  await claimPrize('unanswered');
  // No time has to pass, but the claim must get on its way before the phone goes offline.
  await passSeconds(session, 0);
  playOffline(20);
  await continueOn(tablet);
  expect(await claimAllMails()).toBe(after);

  await continueOn(phone);
  expect([balanceOf(Coin), balanceOf(Power), await claimAllMails()]).toEqual([20, before, after]);
});

test('a prize whose reply was lost is paid once if the player continues offline and the app is killed', async () => {
  await claimPrize('unanswered');
  await passSeconds(session, 0);
  playOffline(3);
  await session.driver.kill();
  await continueOn(phone);
  // Unlike after a change of device, the prize is in the record at once, next to the three offline
  // coins, and the mails add nothing to it.
  expect([balanceOf(Coin), balanceOf(Power), await claimAllMails()]).toEqual([3, after, after]);
});

test("a friend's puzzle piece that got lost is delivered again as the same piece, while it can be used", async () => {
  // The session made before each test has no events, so it is ended and replaced. The shared
  // variables must follow, because the helpers and the cleanup use them.
  await session.end();
  session = new Session({ seed: 1, events: ['jigsaw'], keepsBooks: false });
  await session.begin();
  phone = session.phone;
  tablet = session.createPhone();
  const { playerData } = PlayerManager.instance.userData;
  Object.assign(playerData, { level: 16, noviceGuideOver: true });
  await session.closeAndReopenAfter(60);
  // Counts the unplaced pieces for points 0 and 5. The friend gives one for point 5, so [1, 0]
  // means that it is lost, and [1, 1] that the same piece is back.
  const held = () => [0, 5].map((point) => JigsawController.instance.countUnplacedPieces(point));
  const friend = await Friend.invitedBy(playerData.userId, phone.server);
  playOffline(20);
  await continueOn(tablet);
  const recordId = await friend.giveJigsawPiece(5, JigsawController.instance.activityId);
  void receiveJigsaw(recordId!);
  await passSeconds(session, 2);
  expect(held()).toEqual([1, 1]);

  playOffline(1);
  await continueOn(phone);
  expect(held()).toEqual([1, 0]);
  await claimAllMails();
  expect(held()).toEqual([1, 1]);
});

test("the reward of a code that got lost can be claimed from a notice, and entering the code again doesn't pay it twice", async () => {
  const redeem = async () => {
    void redeemAndShowGifts('lane888');
    await passSeconds(session, 2);
  };
  const withCode = before + 30;
  const takeNotice = async () => {
    const notice = NoticeBoard.instance.notices.find(({ id }) => id.startsWith('code:'));
    // Without a notice nothing is claimed, and the unchanged balance is returned. The last check
    // of this test accepts that too, since it is about not paying twice.
    if (notice) void NoticeBoard.instance.claimGift(notice);
    await passSeconds(session, 2);
    return balanceOf(Power);
  };
  playOffline(20);
  await continueOn(tablet);
  await redeem();
  expect(balanceOf(Power)).toBe(withCode);

  playOffline(1);
  for (let start = 0; start < 2; start++) await continueOn(phone);
  expect([balanceOf(Power), await takeNotice()]).toEqual([before, withCode]);
  await redeem();
  for (let start = 0; start < 2; start++) await continueOn(phone);
  expect(await takeNotice()).toBe(withCode);
});

test("no notice offers a code's reward again if the player has it and only the server doesn't know that", async () => {
  // Goes offline as soon as the reward has been handled, so the player has it while later saves
  // can't tell the server.
  void redeemAndShowGifts('lane888').then(() => {
    phone.offlineUntil = Number.POSITIVE_INFINITY;
  });
  await passSeconds(session, 2);
  await session.driver.kill();
  await continueOn(phone);
  expect(balanceOf(Power)).toBe(before + 30);
  expect(NoticeBoard.instance.notices.map(({ id }) => id)).toEqual(['opening', 'codes']);
});

test('a prize that the player has is not delivered again, however many mails were claimed since', async () => {
  await claimPrize();
  await passSeconds(session, 2);
  const { userData, userResData } = PlayerManager.instance;
  for (let mail = 0; mail < 100; mail++) userResData.addOrderId(OrderType.Mail, `mail ${mail}`);
  // Receipts for the 39 versions after the current one. With version 7 these are 8 to 46, and the
  // old gift of version 1 makes 40.
  const later = Array.from({ length: 39 }, (_, index) => userData.version + 1 + index);
  // The last receipt is for an old gift: it was lost long ago, and the player has opened its mail
  // only now.
  for (const version of [...later, 1]) {
    userResData.addOrderId(OrderType.Mail, `${userData.userId}-gift-${version}`);
  }
  for (let start = 0; start < 2; start++) await continueOn(phone);
  expect(await claimAllMails()).toBe(after);
  // This test alone has added 140 ids, so the list must have been shortened without the prize
  // being paid again.
  expect(PlayerManager.instance.userResData.getOrderIdsByType(OrderType.Mail)).toHaveLength(40);
});

test('a prize that a restored server has paid again on another device is not delivered a second time', async () => {
  await claimPrize();
  await passSeconds(session, 2);
  const { userResData } = PlayerManager.instance;
  const [claimed = ''] = userResData.getOrderIdsByType(OrderType.Mail);
  userResData.cleanOrderIds(OrderType.Mail, () => true);
  // Leaves a single receipt for the same prize under another version: a part such as gift-12
  // becomes gift-1. The prize must be recognized although the number differs.
  userResData.addOrderId(OrderType.Mail, claimed.replace(/gift-\d+/, 'gift-1'));
  for (let start = 0; start < 2; start++) await continueOn(phone);
  expect(await claimAllMails()).toBe(after);
});
