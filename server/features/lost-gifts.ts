import { lostGiftsMail } from '../../content/mails-and-codes';
import {
  giftOccasion,
  latestGifts,
  mailIdOf,
  parseLostGiftMailId,
  REMEMBERED_GIFTS,
} from '../../src/player/mail-ids';
import type { DataKey } from '../../src/player/record-areas';
import { pbMsg } from '../../src/protocol/messages';
import type { Feature, PlayerContext } from '../messages/feature';
import type { SavedAreas } from '../messages/player';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { sendMail } from './mailboxes';

/** A gift that the server has added to a player's record. */
interface Given {
  /** Identifies the gift in the record, and the mail that replaces it if it is lost. */
  readonly occasion: string;
  readonly rewards: readonly pbMsg.RewardItem[];
  /** Time from which the gift is worthless, in seconds since 1970. */
  readonly until?: number;
}

export interface Reason {
  /**
   * Unique name of something that a player can get only once. The record remembers it, so that a
   * server that was restored from a backup doesn't give it again.
   */
  readonly cause?: string;
  /** Time from which the gift is worthless, in seconds since 1970. */
  readonly until?: number;
}

/** A change of a player's record that adds gifts to it. */
interface GiftChange extends Reason {
  readonly gifts: readonly pbMsg.RewardItem[];
  /** Areas of the record that the caller has changed. `resourceData` may be left out. */
  readonly areas: readonly DataKey[];
  /** What the game has to change in its own copy of the record. */
  readonly changes: readonly Partial<pbMsg.ResourceChange>[];
}

const documents = new Documents<Given[]>('gifts-given');

const notedGifts = ({ orderData }: pbMsg.UserResourceData) => latestGifts(orderData?.mailId ?? []);

/** Returns the `cause` (see `Reason`) of each gift that the record remembers. */
export const receivedGiftCauses = (resources: pbMsg.UserResourceData): ReadonlySet<string> =>
  new Set(notedGifts(resources).map(({ cause }) => cause));

/**
 * Stores a record to which the caller has added gifts, and returns the change, like `changeRecord`.
 * Refuses the request if the record already had a gift with the same cause. The gifts are noted, so
 * that they can be given again if another copy of the record replaces this one.
 */
export async function storeGiftsOrRefuse(
  { transaction, player }: PlayerContext,
  record: pbMsg.UserData,
  { gifts, areas, changes, cause = '', until }: GiftChange,
): Promise<pbMsg.UserDataChange> {
  if (gifts.length === 0) return player.changeRecord(record, areas, changes);
  record.resourceData ??= pbMsg.UserResourceData.create();
  if (cause && receivedGiftCauses(record.resourceData).has(cause)) {
    throw new Refusal(pbMsg.EnCode.CODE_GOT_REWARD);
  }
  const occasion = giftOccasion(player.version + 1, cause);
  record.resourceData.orderData ??= pbMsg.OrderData.create();
  record.resourceData.orderData.mailId.push(mailIdOf(player.uid, occasion));
  const earlier = (await documents.getIfIntact(transaction, player.uid)) ?? [];
  const given = [...earlier, { occasion, rewards: gifts, until }];
  documents.put(transaction, player.uid, given.slice(-REMEMBERED_GIFTS));
  return player.changeRecord(record, [...areas, 'resourceData'], changes, occasion);
}

/**
 * Mails gifts to players who have lost them. When a player has continued with two copies of the
 * record, one copy replaces the other, and the gifts that were claimed in the replaced copy are
 * missing. They can't be claimed again, because the server pays each prize only once. If the
 * replaced copy returns later, it counts the mail as paid. Gifts from before `giftsNotedSince`
 * count as received, because an older game hasn't noted them.
 */
export const lostGifts: Feature = {
  reconcileWithSave: resendLostGifts,
  onErase: ({ transaction }, uid) => documents.remove(transaction, uid),
};

/**
 * Sends gifts again, by mail, if the saved record lacks them. Checks only saves with both `xyzData`
 * and `resourceData`, like the first save of a session or device, because no other save can come
 * from another copy of the record.
 */
async function resendLostGifts(
  context: PlayerContext,
  { xyzData, resourceData }: SavedAreas,
): Promise<void> {
  if (!xyzData || !resourceData) return;
  const { transaction, player, now } = context;
  const given = (await documents.getIfIntact(transaction, player.uid)) ?? [];
  const since = resourceData.orderData?.giftsNotedSince;
  if (!since) return;
  const noted = notedGifts(resourceData);
  // The record remembers only its latest gifts. An older gift may be missing there without being
  // lost.
  const oldest = noted.at(-REMEMBERED_GIFTS)?.version ?? 0;
  const lost = given.filter(({ occasion }) => {
    const { version = 0, cause = '' } = parseLostGiftMailId(mailIdOf(player.uid, occasion)) ?? {};
    // The cause is compared, too: after a backup was restored, the same gift may have been claimed
    // again on another device, with another version.
    const isThere = noted.some((one) => one.version === version || (cause && one.cause === cause));
    return version > oldest && version >= since && !isThere;
  });
  if (lost.length === 0) return;
  const held = given.filter((one) => !lost.includes(one));
  documents.put(transaction, player.uid, held);
  for (const { occasion, rewards, until } of lost) {
    if (until !== undefined && until <= now) continue;
    await sendMail(context, player.uid, { ...lostGiftsMail, id: occasion, rewards, until });
  }
}
