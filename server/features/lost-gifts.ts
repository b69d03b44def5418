import { lostGiftsMail } from '../../content/inbox';
import { giftOccasion, mailIdOf } from '../../src/player/mail-ids';
import { pbMsg } from '../../src/protocol/messages';
import type { Feature, PlayerContext } from '../messages/feature';
import { Documents } from '../store/documents';
import { sendMail } from './mailboxes';

/** What the server has put into the player's record. */
interface Given {
  /** Of the mail that brings it again, and of its note in the record. */
  readonly occasion: string;
  readonly rewards: readonly pbMsg.RewardItem[];
}

/** So many of a player's gifts come again if they get lost. The record remembers more. */
const KEPT = 20;

const documents = new Documents<Given[]>('gifts-given');

/**
 * The player gets them with the next change of `record`, which must include its resources. Among the
 * mails that were paid into it stands that of the gift from then on, as the game notes it too.
 */
export async function noteGifts(
  { transaction, player }: PlayerContext,
  record: pbMsg.UserData,
  rewards: readonly pbMsg.RewardItem[],
): Promise<void> {
  if (rewards.length === 0) return;
  const occasion = giftOccasion(player.version + 1);
  record.resourceData ??= pbMsg.UserResourceData.create();
  record.resourceData.orderData ??= pbMsg.OrderData.create();
  record.resourceData.orderData.mailId.push(mailIdOf(player.uid, occasion));
  const earlier = (await documents.get(transaction, player.uid)) ?? [];
  documents.put(transaction, player.uid, [...earlier, { occasion, rewards }].slice(-KEPT));
}

/**
 * Where a player went on with two copies of the record, one has given way to the other, with what was
 * claimed in it. The server pays each prize once, so it can't be claimed again: it comes by mail. Should
 * the first copy come back, it counts that mail as paid.
 */
export const lostGifts: Feature = {
  /** Only the first save of a session, or of a device, can be of another copy. */
  async onSaved(context, { xyzData, resourceData }) {
    if (!xyzData || !resourceData) return;
    const { transaction, player } = context;
    const given = (await documents.get(transaction, player.uid)) ?? [];
    const paid = new Set(resourceData.orderData?.mailId);
    const lost = given.filter(({ occasion }) => !paid.has(mailIdOf(player.uid, occasion)));
    if (lost.length === 0) return;
    const held = given.filter((one) => !lost.includes(one));
    documents.put(transaction, player.uid, held);
    for (const { occasion, rewards } of lost) {
      await sendMail(context, player.uid, { ...lostGiftsMail, id: occasion, rewards });
    }
  },
  onErase: ({ transaction }, uid) => documents.remove(transaction, uid),
};
