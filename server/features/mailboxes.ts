import { DAY } from '../../src/core/calendar-time';
import { mailIdOf } from '../../src/player/mail-ids';
import { pbMsg } from '../../src/protocol/messages';
import type { Context } from '../messages/feature';
import type { Player } from '../messages/player';
import { Documents } from '../store/documents';
import { gameKnowsRewards } from './older-games';

type Reward = Pick<pbMsg.RewardItem, 'type' | 'itemId' | 'amount'>;

export interface Letter {
  /**
   * Id of the mail. It must be unique among the player's mails, because the player's record uses it
   * to remember which mails were paid. It is derived from the reason for the mail, so that a server
   * that was restored from a backup gives the same mail the same id.
   */
  readonly id: string;
  /** Title and content are keys of the language table, or the texts themselves. */
  readonly title: string;
  readonly content: string;
  readonly rewards?: readonly Reward[];
  /** Days until the mail expires. */
  readonly days?: number;
  /** Time when the mail expires, in seconds since 1970. Replaces `days`. */
  readonly until?: number | undefined;
}

export interface Mail {
  readonly id: string;
  readonly title: string;
  readonly content: string;
  readonly rewards: Reward[];
  invalidTime: number;
  state: pbMsg.EnEmailState;
  /**
   * When the server began to hold the mail back because the player's game is too old for its
   * rewards, in seconds since 1970.
   */
  heldSince?: number | undefined;
}

const USUAL_DAYS = 30;
/**
 * Seconds for which an expired mail stays on the list. The game needs it there if the mail was
 * claimed in time, but the reply was lost.
 */
const LISTED_AFTER_EXPIRY = 30 * DAY;
/**
 * Number of the newest mails that always stay stored. Otherwise a clock that is wrong for a moment
 * would make all mails expire, and they would be removed.
 */
const ALWAYS_KEPT = 50;

/** The mails of each player, the newest first. */
export const mailboxes = new Documents<Mail[]>('mail');

const mailsOf = async ({ transaction }: Context, uid: string): Promise<Mail[]> =>
  (await mailboxes.getIfIntact(transaction, uid)) ?? [];

export const isTaken = ({ state }: Mail): boolean => state === pbMsg.EnEmailState.E_STATE_REWARDED;

/**
 * Whether the mail can still appear in the player's mailbox, now or after an update of the game.
 */
const isStillListed = ({ now }: Context, { invalidTime, heldSince }: Mail): boolean =>
  heldSince !== undefined || now < invalidTime + LISTED_AFTER_EXPIRY;

interface MailLists {
  /** All stored mails. A caller that changes a mail must store this list. */
  readonly all: Mail[];
  /** The mails that the player's game can show. */
  readonly listed: Mail[];
}

/**
 * Returns the player's mails. A mail with rewards for which the game is too old is held back until
 * an update, and doesn't expire in the meantime.
 */
export async function holdBackUnknownRewards(context: Context, player: Player): Promise<MailLists> {
  const isTooNew = ({ rewards }: Mail) => !gameKnowsRewards(context, rewards);
  const all = await mailsOf(context, player.uid);
  if (updateHeldMails(all, isTooNew, context.now))
    mailboxes.put(context.transaction, player.uid, all);
  const listed = all.filter((mail) => isStillListed(context, mail));
  if (!listed.some(isTooNew)) return { all, listed };
  // Mails whose rewards were already paid stay on the list, but without the rewards: the game
  // forgets that it has paid a mail as soon as the mail is missing from the list.
  const paid = (await player.readRecord()).resourceData?.orderData?.mailId ?? [];
  const known = listed.flatMap((mail) => {
    if (!isTooNew(mail)) return mail;
    return paid.includes(mail.id) ? { ...mail, rewards: [] } : [];
  });
  return { all, listed: known };
}

/**
 * Holds back mails for which the game is too old, and releases the others. Returns whether any mail
 * has changed.
 */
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

/**
 * Adds a mail to the player's mailbox. The game learns of it at the next login, on the next day, or
 * when the player opens the mailbox.
 */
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
