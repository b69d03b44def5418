import { lostGiftsMail } from '../../content/inbox';
import {
  giftIn,
  giftOccasion,
  latestGifts,
  mailIdOf,
  REMEMBERED_GIFTS,
} from '../../src/player/mail-ids';
import { pbMsg } from '../../src/protocol/messages';
import type { Feature, PlayerContext } from '../messages/feature';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { sendMail } from './mailboxes';

/** What the server has put into the player's record. */
interface Given {
  /** Of the mail that brings it again, and of its note in the record. */
  readonly occasion: string;
  readonly rewards: readonly pbMsg.RewardItem[];
  /** See `Reason`. */
  readonly until?: number;
}

export interface Reason {
  /** Names what is given only once. The record remembers it for a server that was restored from a backup. */
  readonly cause?: string;
  /** From then on it is worth nothing. */
  readonly until?: number;
}

const documents = new Documents<Given[]>('gifts-given');

const notedGifts = ({ orderData }: pbMsg.UserResourceData) => latestGifts(orderData?.mailId ?? []);

/** What the record remembers as given, by the `cause` of its `Reason`. */
export const notedCauses = (resources: pbMsg.UserResourceData): ReadonlySet<string> =>
  new Set(notedGifts(resources).map(({ cause }) => cause));

/**
 * The player gets them with the next change of `record`, which must include its resources. Among the
 * mails that were paid into it stands that of the gift from then on. The game notes it too: the change has
 * to name the occasion that this returns.
 */
export async function noteGifts(
  { transaction, player }: PlayerContext,
  record: pbMsg.UserData,
  rewards: readonly pbMsg.RewardItem[],
  { cause = '', until }: Reason = {},
): Promise<string> {
  if (rewards.length === 0) return '';
  record.resourceData ??= pbMsg.UserResourceData.create();
  if (cause && notedCauses(record.resourceData).has(cause)) {
    throw new Refusal(pbMsg.EnCode.CODE_GOT_REWARD);
  }
  const occasion = giftOccasion(player.version + 1, cause);
  record.resourceData.orderData ??= pbMsg.OrderData.create();
  record.resourceData.orderData.mailId.push(mailIdOf(player.uid, occasion));
  const earlier = (await documents.getIfIntact(transaction, player.uid)) ?? [];
  const given = [...earlier, { occasion, rewards, until }];
  documents.put(transaction, player.uid, given.slice(-REMEMBERED_GIFTS));
  return occasion;
}

/**
 * Where a player went on with two copies of the record, one has given way to the other, with what was
 * claimed in it. The server pays each prize once, so it can't be claimed again: it comes by mail. Should
 * the first copy come back, it counts that mail as paid. A record that an older game has saved says nothing of
 * the gifts before: they count as there.
 */
export const lostGifts: Feature = {
  /** Only the first save of a session, or of a device, can be of another copy. */
  async onSaved(context, { xyzData, resourceData }) {
    if (!xyzData || !resourceData) return;
    const { transaction, player, now } = context;
    const given = (await documents.getIfIntact(transaction, player.uid)) ?? [];
    const since = resourceData.orderData?.giftsNotedSince;
    if (!since) return;
    const noted = notedGifts(resourceData);
    // What is older than all that the record remembers is not missing there.
    const oldest = noted.at(-REMEMBERED_GIFTS)?.version ?? 0;
    const lost = given.filter(({ occasion }) => {
      const { version = 0, cause = '' } = giftIn(mailIdOf(player.uid, occasion)) ?? {};
      // After a restored backup, another device may have claimed the same once more.
      const isThere = noted.some(
        (one) => one.version === version || (cause && one.cause === cause),
      );
      return version > oldest && version >= since && !isThere;
    });
    if (lost.length === 0) return;
    const held = given.filter((one) => !lost.includes(one));
    documents.put(transaction, player.uid, held);
    for (const { occasion, rewards, until } of lost) {
      if (until !== undefined && until <= now) continue;
      await sendMail(context, player.uid, { ...lostGiftsMail, id: occasion, rewards, until });
    }
  },
  onErase: ({ transaction }, uid) => documents.remove(transaction, uid),
};
