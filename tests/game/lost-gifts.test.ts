import { afterEach, beforeEach, expect, test } from 'vitest';
import { Invitations } from '../../src/activities/invite/invitations';
import { InviteStatus } from '../../src/activities/invite/invite-status';
import { Mailbox } from '../../src/activities/mail/mailbox';
import { PlayerManager } from '../../src/player/player-manager';
import { OrderType, ResourceType } from '../../src/player/resource-type';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { Friend } from '../../tools/bot/friend';
import type { Fate, Phone } from '../../tools/bot/phone';
import type { Session } from '../../tools/bot/session';
import { beginShopping, passSeconds } from '../support/shopper';

const { Coin, Power } = ResourceType;

let session: Session;
let phone: Phone;
let tablet: Phone;
/** Energy without the prize and with it. */
let [before, after] = [0, 0];

beforeEach(async () => {
  session = await beginShopping();
  phone = session.phone;
  tablet = session.newPhone();
  await Friend.invitedBy(PlayerManager.instance.userData.userId, phone.server);
  before = balanceOf(Power);
  after = before + 10;
});
afterEach(() => session.end());

/** Puts the device in hand away and plays on with that one. */
async function takeUp(device: Phone): Promise<void> {
  device.calm();
  await session.goOnWith(device, session.account, 'another phone');
  await passSeconds(session, 2);
}

/** In so many saves, of which the server hears nothing until the device is taken up again. */
function playOffline(saves: number): void {
  session.phone.offlineUntil = Number.POSITIVE_INFINITY;
  for (let save = 0; save < saves; save++) {
    PlayerManager.instance.userResData.addResource(Coin, 1);
    PlayerManager.forceSync();
  }
}

async function claimPrize(fate: Fate = 'fine'): Promise<void> {
  await Promise.all([Invitations.instance.refresh(), passSeconds(session, 2)]);
  session.phone.fates.push(fate);
  const step = Invitations.instance.steps.find(({ status }) => status === InviteStatus.Reached);
  void Invitations.instance.take(step!);
}

/** Returns the energy with all that such letters have brought by now. */
async function openLetters(): Promise<number> {
  await Promise.all([Mailbox.instance.refresh(), passSeconds(session, 2)]);
  const letters = Mailbox.instance.mails.filter(({ id }) => !id.endsWith('welcome'));
  for (const letter of letters) void Mailbox.instance.take(letter);
  await passSeconds(session, 2);
  return balanceOf(Power);
}

test('a prize claimed on the tablet is in whichever play goes on, once', async () => {
  playOffline(20);
  await takeUp(tablet);
  await claimPrize();
  await passSeconds(session, 2);
  expect([balanceOf(Coin), await openLetters()]).toEqual([0, after]);

  playOffline(60);
  await takeUp(phone);
  expect([balanceOf(Coin), balanceOf(Power), await openLetters()]).toEqual([20, before, after]);
  playOffline(100);
  await takeUp(tablet);
  expect([balanceOf(Coin), await openLetters()]).toEqual([60, after]);
  await takeUp(phone);
  expect([balanceOf(Coin), await openLetters()]).toEqual([120, after]);
});

test('a prize of which the phone never heard comes when its play goes on', async () => {
  await claimPrize('unanswered');
  await passSeconds(session, 0);
  playOffline(20);
  await takeUp(tablet);
  expect(await openLetters()).toBe(after);

  await takeUp(phone);
  expect([balanceOf(Coin), balanceOf(Power), await openLetters()]).toEqual([20, before, after]);
});

test('a prize that is there comes no second time, however many mails came since', async () => {
  await claimPrize();
  await passSeconds(session, 2);
  for (let mail = 0; mail < 100; mail++) {
    PlayerManager.instance.userResData.addOrderId(OrderType.Mail, `mail ${mail}`);
  }
  for (let start = 0; start < 2; start++) await takeUp(phone);
  expect(await openLetters()).toBe(after);
  expect(PlayerManager.instance.userResData.getOrderIdsByType(OrderType.Mail)).toHaveLength(1);
});
