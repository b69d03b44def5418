import { notices as published } from '../../content/inbox';
import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, forPlayer } from '../messages/feature';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { isInReview } from './configuration';
import { rewardsOfProps } from './props';

const { EnCode, EnMid, EnNoticeState } = pbMsg;

const takenIds = new Documents<string[]>('notices');

/** They name no type, and so are read inside the game. */
async function list(context: Context, uid: string): Promise<object[]> {
  const { transaction, tables } = context;
  const taken = (await takenIds.get(transaction, uid)) ?? [];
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
  return [pbMsg.NsNewNotice.create({ notices })];
}

/** News for all players, some of it with a gift. */
export const notices: Feature = {
  routes: [
    forPlayer(EnMid.MID_NC_NEW_NOTICE, (context) => list(context, context.player.uid)),
    forPlayer(pbMsg.NcTakeNotice, async ({ transaction, player }, { noticeId }) => {
      const notice = published.find(({ id }) => id === noticeId);
      if (!notice?.props) throw new Refusal(EnCode.CODE_NOTICE_NOT_FOUND);
      const taken = (await takenIds.get(transaction, player.uid)) ?? [];
      if (taken.includes(noticeId)) throw new Refusal(EnCode.CODE_NOTICE_STATE_ERROR);
      takenIds.put(transaction, player.uid, [...taken, noticeId]);
      return [pbMsg.NsTakeNotice.create({ noticeId })];
    }),
  ],
  onLogin: (context, { uid }) => list(context, uid),
  onErase: ({ transaction }, uid) => takenIds.remove(transaction, uid),
};
