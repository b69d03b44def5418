import { lostGiftsMail, notices as published } from '../../content/mails-and-codes';
import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, playerRoute } from '../messages/feature';
import type { Player } from '../messages/player';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { isInReview } from './configuration';
import { lostCodeRewards } from './exchange-codes';
import { gameKnowsRewards } from './older-games';
import { rewardsOfProps } from './props';

const { EnCode, EnMid, EnNoticeState } = pbMsg;

const takenIds = new Documents<string[]>('notices');

/**
 * Returns all notices for the player. None has a `noticeType`, so the game shows them in its window
 * for notices, and not on the loading screen.
 */
async function list(context: Context, player: Player): Promise<object[]> {
  const { transaction, tables } = context;
  const taken = (await takenIds.getIfIntact(transaction, player.uid)) ?? [];
  const lost = (await lostCodeRewards(context, player)).map(({ id, rewards }) =>
    pbMsg.Notice.create({ ...lostGiftsMail, id, rewards, state: EnNoticeState.N_STATE_NEW }),
  );
  const shown = published.filter((notice) => !(notice.isHiddenInReview && isInReview(context)));
  const notices = shown.map(({ id, title, content, props = '' }) =>
    pbMsg.Notice.create({
      id,
      title,
      content,
      rewards: rewardsOfProps(tables, props),
      state: taken.includes(id) ? EnNoticeState.N_STATE_REWARDED : EnNoticeState.N_STATE_NEW,
    }),
  );
  const known = [...lost, ...notices].filter(({ rewards }) => gameKnowsRewards(context, rewards));
  return [pbMsg.NsNewNotice.create({ notices: known })];
}

/** Announcements for all players, some of them with a gift. */
export const notices: Feature = {
  routes: [
    playerRoute(EnMid.MID_NC_NEW_NOTICE, (context) => list(context, context.player)),
    playerRoute(pbMsg.NcTakeNotice, async (context, { noticeId }) => {
      const { transaction, player } = context;
      const isLost = (await lostCodeRewards(context, player)).some(({ id }) => id === noticeId);
      // This notice returns the lost rewards of a gift code. Nothing is stored here, because the
      // game adds a receipt to the player's record when it grants the rewards.
      if (isLost) return [pbMsg.NsTakeNotice.create({ noticeId })];
      const notice = published.find(({ id }) => id === noticeId);
      if (!notice?.props) throw new Refusal(EnCode.CODE_NOTICE_NOT_FOUND);
      const taken = (await takenIds.getIfIntact(transaction, player.uid)) ?? [];
      if (taken.includes(noticeId)) throw new Refusal(EnCode.CODE_NOTICE_STATE_ERROR);
      takenIds.put(transaction, player.uid, [...taken, noticeId]);
      return [pbMsg.NsTakeNotice.create({ noticeId })];
    }),
  ],
  addToLoginReply: list,
  onErase: ({ transaction }, uid) => takenIds.remove(transaction, uid),
};
