import { DAY } from '../../src/core/calendar-time';
import { mailIdOf } from '../../src/player/mail-ids';
import { pbMsg } from '../../src/protocol/messages';
import type { Context } from '../messages/feature';
import { Documents } from '../store/documents';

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
  readonly invalidTime: number;
  state: pbMsg.EnEmailState;
}

const USUAL_DAYS = 30;
/** An expired mail stays so long, for a game that never heard that its take had succeeded. */
const GRACE = 30 * DAY;
/** So many stay in the store for good, or a clock that is wrong for a moment would remove them all. */
const KEPT = 50;

/** Newest first. */
export const mailboxes = new Documents<Mail[]>('mail');

export const mailsOf = async ({ transaction }: Context, uid: string): Promise<Mail[]> =>
  (await mailboxes.getIntact(transaction, uid)) ?? [];

/** Else the player is told nothing more of it. */
export const isListed = ({ now }: Context, { invalidTime }: Mail): boolean =>
  now < invalidTime + GRACE;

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
  const kept = mails.filter((mail, index) => index < KEPT || isListed(context, mail));
  mailboxes.put(context.transaction, uid, kept);
}
