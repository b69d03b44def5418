import { lostGiftsMail } from '../../content/inbox';
import { type Copy, describeCopy, lastDevice, mayInclude } from '../../src/player/record-trail';
import type { pbMsg } from '../../src/protocol/messages';
import type { Feature, PlayerContext } from '../messages/feature';
import { Documents } from '../store/documents';
import { sendMail } from './mailboxes';

/** What the server has put into a copy of the player's record. */
interface Given {
  readonly rewards: readonly pbMsg.RewardItem[];
  readonly copy: Copy;
}

/** So many of a player's gifts come again if they get lost. */
const KEPT = 20;

const documents = new Documents<Given[]>('given');

/** The player gets them into the copy that `record` is of. */
export async function noteGifts(
  { transaction, player }: PlayerContext,
  record: pbMsg.UserData,
  rewards: readonly pbMsg.RewardItem[],
): Promise<void> {
  if (rewards.length === 0) return;
  const copy = describeCopy(record);
  const given = { rewards, copy: { ...copy, trail: lastDevice(copy) } };
  const earlier = (await documents.get(transaction, player.uid)) ?? [];
  documents.put(transaction, player.uid, [...earlier, given].slice(-KEPT));
}

/**
 * Where a player went on with two copies of the record, one has given way to the other, with what was
 * claimed in it. The server pays each prize once, so it can't be claimed again: it comes by mail.
 */
export const lostGifts: Feature = {
  /** Only the first save of a session, or of a device, says whose play the record holds. */
  async onSaved(context, saved) {
    if (!saved.xyzData || !saved.playerData) return;
    const { transaction, player } = context;
    const copy = describeCopy(saved);
    const given = (await documents.get(transaction, player.uid)) ?? [];
    const held = given.filter((one) => mayInclude(copy, one.copy));
    if (held.length === given.length) return;
    documents.put(transaction, player.uid, held);
    for (const { rewards, copy: lost } of given.filter((one) => !held.includes(one))) {
      const id = `lost-${lost.trail}-${lost.saved}`;
      await sendMail(context, player.uid, { ...lostGiftsMail, id, rewards });
    }
  },
  onErase: ({ transaction }, uid) => documents.remove(transaction, uid),
};
