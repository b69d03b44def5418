import { welcomeMail } from '../../content/inbox';
import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, forPlayer } from '../messages/feature';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { rewardsOfProps } from './props';

const { EnCode, EnEmailState, EnMid } = pbMsg;

type Reward = Pick<pbMsg.RewardItem, 'type' | 'itemId' | 'amount'>;

export interface Letter {
  /** Both are keys of the texts, or the words themselves. */
  readonly title: string;
  readonly content: string;
  readonly rewards?: readonly Reward[];
  /** Until it expires. */
  readonly days?: number;
}

interface Mail {
  readonly id: string;
  readonly title: string;
  readonly content: string;
  readonly rewards: Reward[];
  readonly invalidTime: number;
  state: pbMsg.EnEmailState;
}

interface Mailbox {
  /** Mails ever sent. No id may come twice: the record remembers which ones were paid. */
  sent: number;
  /** Newest first. */
  mails: Mail[];
}

const DAY = 86_400;
const USUAL_DAYS = 30;
/** An expired mail stays so long, for a game that never heard that its take had succeeded. */
const GRACE = 30 * DAY;

const mailboxes = new Documents<Mailbox>('mail');

async function mailboxOf({ transaction, now }: Context, uid: string): Promise<Mailbox> {
  const { sent = 0, mails = [] } = (await mailboxes.get(transaction, uid)) ?? {};
  return { sent, mails: mails.filter(({ invalidTime }) => now < invalidTime + GRACE) };
}

/** The player finds it at the next login, or on opening the mailbox. */
export async function sendMail(context: Context, uid: string, letter: Letter): Promise<void> {
  const { title, content, rewards = [], days = USUAL_DAYS } = letter;
  const box = await mailboxOf(context, uid);
  box.mails.unshift({
    id: `${uid}-${++box.sent}`,
    title,
    content,
    rewards: rewards.map(({ type, itemId, amount }) => ({ type, itemId, amount })),
    invalidTime: context.now + days * DAY,
    state: EnEmailState.E_STATE_NEW,
  });
  mailboxes.put(context.transaction, uid, box);
}

const isTaken = ({ state }: Mail): boolean => state === EnEmailState.E_STATE_REWARDED;

async function list(context: Context, uid: string): Promise<object[]> {
  const { mails } = await mailboxOf(context, uid);
  return [pbMsg.NsEmailList.fromObject({ emails: mails })];
}

/** The server says whether a mail may be taken; the game adds the rewards to its record. */
export const mail: Feature = {
  routes: [
    forPlayer(EnMid.MID_NC_EMAIL_LIST, (context) => list(context, context.player.uid)),

    forPlayer(pbMsg.NcTakeEmail, async (context, { emailId }) => {
      const { transaction, player, now } = context;
      const box = await mailboxOf(context, player.uid);
      const found = box.mails.find(({ id }) => id === emailId);
      if (!found) throw new Refusal(EnCode.CODE_EMAIL_NOT_FOUND);
      if (isTaken(found)) throw new Refusal(EnCode.CODE_EMAIL_STATE_ERROR);
      if (now > found.invalidTime) throw new Refusal(EnCode.CODE_EMAIL_INVALID);
      found.state = EnEmailState.E_STATE_REWARDED;
      mailboxes.put(transaction, player.uid, box);
      return [pbMsg.NsTakeEmail.create({ emailId })];
    }),

    forPlayer(EnMid.MID_NC_TAKE_ALL_EMAIL, async (context) => {
      const { transaction, player, now } = context;
      const box = await mailboxOf(context, player.uid);
      const reply = pbMsg.NsTakeAllEmail.create();
      for (const one of box.mails.filter(({ rewards }) => rewards.length > 0)) {
        if (now <= one.invalidTime) one.state = EnEmailState.E_STATE_REWARDED;
        // Also those taken earlier: the reply to that may have been lost.
        (isTaken(one) ? reply.takeEmails : reply.invalidEmails).push(one.id);
      }
      mailboxes.put(transaction, player.uid, box);
      return [reply];
    }),
  ],

  async onLogin(context, { uid, isNew }) {
    if (isNew) {
      const rewards = rewardsOfProps(context.tables, welcomeMail.props ?? '');
      await sendMail(context, uid, { ...welcomeMail, rewards });
    }
    return list(context, uid);
  },
  onErase: ({ transaction }, uid) => mailboxes.remove(transaction, uid),
};
