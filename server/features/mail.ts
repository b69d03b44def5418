import { welcomeMail } from '../../content/inbox';
import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, forPlayer } from '../messages/feature';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { rewardsOfProps } from './props';

const { EnCode, EnEmailState, EnMid } = pbMsg;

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
}

interface Mail {
  readonly id: string;
  readonly title: string;
  readonly content: string;
  readonly rewards: Reward[];
  readonly invalidTime: number;
  state: pbMsg.EnEmailState;
}

const DAY = 86_400;
const USUAL_DAYS = 30;
/** An expired mail stays so long, for a game that never heard that its take had succeeded. */
const GRACE = 30 * DAY;

/** Newest first. */
const mailboxes = new Documents<Mail[]>('mail');

async function mailsOf({ transaction, now }: Context, uid: string): Promise<Mail[]> {
  const mails = (await mailboxes.get(transaction, uid)) ?? [];
  return mails.filter(({ invalidTime }) => now < invalidTime + GRACE);
}

/** The player finds it at the next login, on the next day, or on opening the mailbox. */
export async function sendMail(context: Context, uid: string, letter: Letter): Promise<void> {
  const { id, title, content, rewards = [], days = USUAL_DAYS } = letter;
  const sent: Mail = {
    id: `${uid}-${id}`,
    title,
    content,
    rewards: rewards.map(({ type, itemId, amount }) => ({ type, itemId, amount })),
    invalidTime: context.now + days * DAY,
    state: EnEmailState.E_STATE_NEW,
  };
  mailboxes.put(context.transaction, uid, [sent, ...(await mailsOf(context, uid))]);
}

const isTaken = ({ state }: Mail): boolean => state === EnEmailState.E_STATE_REWARDED;

const list = async (context: Context, uid: string): Promise<object[]> => [
  pbMsg.NsEmailList.fromObject({ emails: await mailsOf(context, uid) }),
];

/** The server says whether a mail may be taken; the game adds the rewards to its record. */
export const mail: Feature = {
  routes: [
    forPlayer(EnMid.MID_NC_EMAIL_LIST, (context) => list(context, context.player.uid)),

    forPlayer(pbMsg.NcTakeEmail, async (context, { emailId }) => {
      const { transaction, player, now } = context;
      const mails = await mailsOf(context, player.uid);
      const found = mails.find(({ id }) => id === emailId);
      if (!found) throw new Refusal(EnCode.CODE_EMAIL_NOT_FOUND);
      if (isTaken(found)) throw new Refusal(EnCode.CODE_EMAIL_STATE_ERROR);
      if (now > found.invalidTime) throw new Refusal(EnCode.CODE_EMAIL_INVALID);
      found.state = EnEmailState.E_STATE_REWARDED;
      mailboxes.put(transaction, player.uid, mails);
      return [pbMsg.NsTakeEmail.create({ emailId })];
    }),

    forPlayer(EnMid.MID_NC_TAKE_ALL_EMAIL, async (context) => {
      const { transaction, player, now } = context;
      const mails = await mailsOf(context, player.uid);
      const reply = pbMsg.NsTakeAllEmail.create();
      for (const one of mails.filter(({ rewards }) => rewards.length > 0)) {
        if (now <= one.invalidTime) one.state = EnEmailState.E_STATE_REWARDED;
        // Also those taken earlier: the reply to that may have been lost.
        (isTaken(one) ? reply.takeEmails : reply.invalidEmails).push(one.id);
      }
      mailboxes.put(transaction, player.uid, mails);
      return [reply];
    }),
  ],

  async onLogin(context, { uid, isNew }) {
    if (isNew) {
      const rewards = rewardsOfProps(context.tables, welcomeMail.props ?? '');
      await sendMail(context, uid, { ...welcomeMail, id: 'welcome', rewards });
    }
    return list(context, uid);
  },
  onErase: ({ transaction }, uid) => mailboxes.remove(transaction, uid),
};
