import { DAY } from '../../src/core/calendar-time';
import { mailIdOf } from '../../src/player/mail-ids';
import { pbMsg } from '../../src/protocol/messages';
import type { Context } from '../messages/feature';
import type { Player } from '../messages/player';
import { Documents } from '../store/documents';
import { canGamePayOut } from './older-games';

type Reward = Pick<pbMsg.RewardItem, 'type' | 'itemId' | 'amount'>;

export interface Letter {
  /**
   * The player gets no other mail with this id: the record remembers by it what was paid. It follows
   * from the occasion, so a server that was restored from a backup gives the same mail the same id.
   */
  readonly id: string;
  /** Both are keys of the texts, or the words themselves. */
  readonly title: string;
  readonly content: string;
  readonly rewards?: readonly Reward[];
  /** Until it expires. */
  readonly days?: number;
  /** When it expires, in place of `days`. */
  readonly until?: number | undefined;
}

export interface Mail {
  readonly id: string;
  readonly title: string;
  readonly content: string;
  readonly rewards: Reward[];
  invalidTime: number;
  state: pbMsg.EnEmailState;
  /** Since then the player's game has been too old for it. */
  heldSince?: number | undefined;
}

const USUAL_DAYS = 30;
/** An expired mail stays so long, for a game that never heard that its take had succeeded. */
const LISTED_AFTER_EXPIRY = 30 * DAY;
/** So many stay in the store for good, or a clock that is wrong for a moment would remove them all. */
const ALWAYS_KEPT = 50;

/** Newest first. */
export const mailboxes = new Documents<Mail[]>('mail');

const mailsOf = async ({ transaction }: Context, uid: string): Promise<Mail[]> =>
  (await mailboxes.getIfIntact(transaction, uid)) ?? [];

export const isTaken = ({ state }: Mail): boolean => state === pbMsg.EnEmailState.E_STATE_REWARDED;

/** Else the player is told nothing more of it. */
const isStillListed = ({ now }: Context, { invalidTime, heldSince }: Mail): boolean =>
  heldSince !== undefined || now < invalidTime + LISTED_AFTER_EXPIRY;

/**
 * Those that the player's game can show are `listed`. A gift for which it is too old waits for a newer one,
 * and its days stand still meanwhile. Who changes one of them stores `all`.
 */
export async function openMailbox(
  context: Context,
  player: Player,
): Promise<{ readonly all: Mail[]; readonly listed: Mail[] }> {
  const isTooNew = ({ rewards }: Mail) => !canGamePayOut(context, rewards);
  const all = await mailsOf(context, player.uid);
  if (updateHeldMails(all, isTooNew, context.now))
    mailboxes.put(context.transaction, player.uid, all);
  const listed = all.filter((mail) => isStillListed(context, mail));
  if (!listed.some(isTooNew)) return { all, listed };
  // The game forgets that a mail was paid as soon as the list lacks it.
  const paid = (await player.readRecord()).resourceData?.orderData?.mailId ?? [];
  const known = listed.flatMap((mail) => {
    if (!isTooNew(mail)) return mail;
    return paid.includes(mail.id) ? { ...mail, rewards: [] } : [];
  });
  return { all, listed: known };
}

/** Returns whether that has changed any. */
function updateHeldMails(
  mails: readonly Mail[],
  isTooNew: (mail: Mail) => boolean,
  now: number,
): boolean {
  const changed = mails.filter((mail) => {
    const { heldSince, invalidTime } = mail;
    const isHeld = isTooNew(mail) && !isTaken(mail) && (heldSince ?? now) <= invalidTime;
    return isHeld !== (heldSince !== undefined);
  });
  for (const mail of changed) {
    mail.invalidTime += now - (mail.heldSince ?? now);
    mail.heldSince = mail.heldSince === undefined ? now : undefined;
  }
  return changed.length > 0;
}

/** The player finds it at the next login, on the next day, or on opening the mailbox. */
export async function sendMail(context: Context, uid: string, letter: Letter): Promise<void> {
  const { id, title, content, rewards = [], days = USUAL_DAYS, until } = letter;
  const sent: Mail = {
    id: mailIdOf(uid, id),
    title,
    content,
    rewards: rewards.map(({ type, itemId, amount }) => ({ type, itemId, amount })),
    invalidTime: until ?? context.now + days * DAY,
    state: pbMsg.EnEmailState.E_STATE_NEW,
  };
  const mails = [sent, ...(await mailsOf(context, uid))];
  const kept = mails.filter((mail, index) => index < ALWAYS_KEPT || isStillListed(context, mail));
  mailboxes.put(context.transaction, uid, kept);
}
