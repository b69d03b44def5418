import { expect, test } from 'vitest';
import { Invitations } from '../../src/activities/invite/invitations';
import { InviteStatus } from '../../src/activities/invite/invite-status';
import { Mailbox } from '../../src/activities/mail/mailbox';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { Friend } from '../../tools/bot/friend';
import type { Session } from '../../tools/bot/session';
import { beginShopping, passSeconds } from '../support/shopper';

/** Puts the phone in hand away, and plays on with that one. */
async function takeUp(session: Session, phone: Session['phone']): Promise<void> {
  await session.goOnWith(phone, session.account, 'another phone');
  await passSeconds(session, 2);
  void Mailbox.instance.refresh();
  await passSeconds(session, 2);
}

test('a prize from a tablet whose play gives way to the phone comes again by mail, once', async () => {
  const session = await beginShopping();
  const { phone } = session;
  await Friend.invitedBy(PlayerManager.instance.userData.userId, phone.server);
  phone.offlineUntil = Number.POSITIVE_INFINITY;
  for (let save = 0; save < 20; save++) {
    PlayerManager.instance.userResData.addResource(ResourceType.Coin, 1);
    PlayerManager.forceSync();
  }

  const tablet = session.newPhone();
  await takeUp(session, tablet);
  const letters = Mailbox.instance.mails.length;
  const step = Invitations.instance.steps.find(({ status }) => status === InviteStatus.Reached)!;
  void Invitations.instance.take(step);
  await passSeconds(session, 5);
  expect([Mailbox.instance.mails.length, balanceOf(ResourceType.Coin)]).toEqual([letters, 0]);

  phone.calm();
  await takeUp(session, phone);
  expect(balanceOf(ResourceType.Coin)).toBe(20);
  expect(Mailbox.instance.mails).toHaveLength(letters + 1);
  expect(Mailbox.instance.mails[0]?.rewards).toEqual(step.rewards);

  for (const device of [tablet, phone]) {
    await takeUp(session, device);
    expect(Mailbox.instance.mails).toHaveLength(letters + 1);
  }
  await session.end();
});
