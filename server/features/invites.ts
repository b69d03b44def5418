import { InviteStatus } from '../../src/activities/invite/invite-status';
import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, type PlayerContext, playerRoute } from '../messages/feature';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { storeSaveAndGive } from './give';
import { receivedGiftCauses } from './lost-gifts';
import { findRow, rewardsOfProps } from './props';

const { EnCode, EnMid } = pbMsg;

interface Invites {
  /** Id of the player whose link brought this player to the game. */
  inviter?: string;
  /** Number of new players who came through this player's link. */
  count: number;
  /** Ids of the `friendInvites` rows whose rewards were paid. */
  taken: string[];
}

const documents = new Documents<Invites>('invites');

const invitesOf = async ({ transaction }: Context, uid: string): Promise<Invites> =>
  (await documents.getIfIntact(transaction, uid)) ?? { count: 0, taken: [] };

/**
 * Returns the `cause` (see `Reason`) of these rewards. The record remembers it, so that the rewards
 * can't be paid twice.
 */
const inviteCause = (...steps: readonly string[]): string => `invite-${steps.join()}`;

function statusOf({ count, taken }: Invites, step: pbMsg.FriendInvite): InviteStatus {
  if (taken.includes(step.id)) return InviteStatus.Taken;
  return count >= step.count ? InviteStatus.Reached : InviteStatus.Open;
}

function toMessage({ tables }: Context, state: Invites): pbMsg.NsFriendInviteData {
  const list = tables.friendInvites.map((step) =>
    pbMsg.FriendInviteRewardData.create({ id: step.id, rewardStatus: statusOf(state, step) }),
  );
  return pbMsg.NsFriendInviteData.create({ inviteCount: state.count, list });
}

/**
 * Rewards players for inviting friends. A friend counts only once, at the login that creates their
 * player.
 */
export const invites: Feature = {
  routes: [
    playerRoute(EnMid.MID_NC_FRIEND_INVITE_DATA, async (context) => [
      toMessage(context, await invitesOf(context, context.player.uid)),
    ]),
    playerRoute(pbMsg.NcGetFriendInviteReward, claim),
  ],

  async addToLoginReply(context, { uid, wasJustCreated }, login) {
    const { transaction, head } = context;
    const own = await invitesOf(context, uid);
    const inviter =
      wasJustCreated && head.inviteUid !== uid && (await context.findPlayer(head.inviteUid));
    if (inviter) {
      const theirs = await invitesOf(context, inviter.uid);
      documents.put(transaction, inviter.uid, { ...theirs, count: theirs.count + 1 });
      own.inviter = inviter.uid;
      documents.put(transaction, uid, own);
    }
    if (own.inviter) login.inviteId = own.inviter;
    return [toMessage(context, own)];
  },

  /**
   * Marks rewards as paid if the player's record remembers that they were. A store that was
   * restored from a backup may have forgotten them.
   */
  async reconcileWithSave(context, { xyzData, resourceData }) {
    if (!xyzData || !resourceData) return;
    const { uid } = context.player;
    const state = await invitesOf(context, uid);
    const given = receivedGiftCauses(resourceData);
    const isForgotten = (id: string) => !state.taken.includes(id) && given.has(inviteCause(id));
    const forgotten = context.tables.friendInvites.map(({ id }) => id).filter(isForgotten);
    if (forgotten.length === 0) return;
    documents.put(context.transaction, uid, { ...state, taken: [...state.taken, ...forgotten] });
  },
  onErase: ({ transaction }, uid) => documents.remove(transaction, uid),
};

async function claim(
  context: PlayerContext,
  { id: ids, saveData }: pbMsg.NcGetFriendInviteReward,
): Promise<object[]> {
  const { transaction, player, tables } = context;
  if (ids.length === 0) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  const state = await invitesOf(context, player.uid);
  const rewards = ids.flatMap((id) => {
    const step = findRow(tables.friendInvites, id);
    if (!step || state.count < step.count) throw new Refusal(EnCode.CODE_INVALID_REWARD);
    if (state.taken.includes(id)) throw new Refusal(EnCode.CODE_GOT_REWARD);
    state.taken.push(id);
    return rewardsOfProps(tables, step.inviteReward);
  });
  documents.put(transaction, player.uid, state);
  const change = await storeSaveAndGive(context, saveData, rewards, { cause: inviteCause(...ids) });
  return [pbMsg.NsGetFriendInviteReward.create({ change, list: toMessage(context, state).list })];
}
