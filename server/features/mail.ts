import { welcomeMail } from '../../content/mails-and-codes';
import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, playerRoute } from '../messages/feature';
import type { Player } from '../messages/player';
import { Refusal } from '../messages/refusal';
import { holdBackUnknownRewards, isTaken, mailboxes, sendMail } from './mailboxes';
import { rewardsOfProps } from './props';
import { mailPrizesOfPastRaces } from './races';

const { EnCode, EnEmailState, EnMid } = pbMsg;

async function list(context: Context, player: Player): Promise<object[]> {
  const { listed } = await holdBackUnknownRewards(context, player);
  return [pbMsg.NsEmailList.fromObject({ emails: listed })];
}

async function welcomeAndListMails(context: Context, player: Player): Promise<object[]> {
  if (player.wasJustCreated) {
    const rewards = rewardsOfProps(context.tables, welcomeMail.props ?? '');
    await sendMail(context, player.uid, { ...welcomeMail, id: 'welcome', rewards });
  }
  // Doesn't mail unclaimed prizes of races yet: the device may have a better result that it hasn't
  // saved on the server.
  return list(context, player);
}

/**
 * Mails to players, some with rewards. The server decides whether a mail can be taken, and the game
 * adds the rewards to its record.
 */
export const mail: Feature = {
  routes: [
    playerRoute(EnMid.MID_NC_EMAIL_LIST, async (context) => {
      await mailPrizesOfPastRaces(context, context.player);
      return list(context, context.player);
    }),

    playerRoute(pbMsg.NcTakeEmail, async (context, { emailId }) => {
      const { transaction, player, now } = context;
      const { all, listed } = await holdBackUnknownRewards(context, player);
      const found = listed.find(({ id }) => id === emailId);
      if (!found) throw new Refusal(EnCode.CODE_EMAIL_NOT_FOUND);
      if (isTaken(found)) throw new Refusal(EnCode.CODE_EMAIL_STATE_ERROR);
      if (now > found.invalidTime) throw new Refusal(EnCode.CODE_EMAIL_INVALID);
      found.state = EnEmailState.E_STATE_REWARDED;
      mailboxes.put(transaction, player.uid, all);
      return [pbMsg.NsTakeEmail.create({ emailId })];
    }),

    playerRoute(EnMid.MID_NC_TAKE_ALL_EMAIL, async (context) => {
      const { transaction, player, now } = context;
      const { all, listed } = await holdBackUnknownRewards(context, player);
      const reply = pbMsg.NsTakeAllEmail.create();
      for (const one of listed) {
        if (one.rewards.length === 0) continue;
        if (now <= one.invalidTime) one.state = EnEmailState.E_STATE_REWARDED;
        // The reply also lists mails that were claimed earlier, because the reply to that earlier
        // request may have been lost.
        (isTaken(one) ? reply.takeEmails : reply.invalidEmails).push(one.id);
      }
      mailboxes.put(transaction, player.uid, all);
      return [reply];
    }),
  ],

  addToLoginReply: welcomeAndListMails,
  onErase: ({ transaction }, uid) => mailboxes.remove(transaction, uid),
};
