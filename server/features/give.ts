import { laterGiftsMail } from '../../content/mails-and-codes';
import { PropType } from '../../src/core/game-enum';
import { findResourceReward } from '../../src/player/reward-kinds';
import { pbMsg } from '../../src/protocol/messages';
import type { PlayerContext } from '../messages/feature';
import { type Reason, storeGiftsOrRefuse } from './lost-gifts';
import { sendMail } from './mailboxes';
import { gameKnowsRewards } from './older-games';
import { storeUpload } from './save';

interface Gift {
  readonly kind: PropType.RESOURCE | PropType.ITEM;
  /** The number of a resource type, or the id of an item of the main board. */
  readonly id: string;
  readonly amount: number;
}

function toGift({ type, itemId, amount }: pbMsg.RewardItem): Gift {
  const resource = findResourceReward(type)?.resource;
  return resource === undefined
    ? { kind: PropType.ITEM, id: itemId, amount }
    : { kind: PropType.RESOURCE, id: String(resource), amount };
}

/**
 * Stores the save that came with the request, and adds the rewards to the player's record. Returns
 * the change, which the game has to make in its own copy of the record as well.
 */
export async function storeSaveAndGive(
  context: PlayerContext,
  save: pbMsg.NcUserSaveData | null,
  rewards: readonly pbMsg.RewardItem[],
  reason?: Reason,
): Promise<pbMsg.UserDataChange> {
  storeUpload(context, save);
  return giveRewards(context, rewards, reason);
}

/**
 * Adds rewards to the stored record. For handlers that have to store the request's save first,
 * because the rewards depend on it. If the player's game is too old for a reward, the reward is
 * mailed and appears after an update.
 */
export async function giveRewards(
  context: PlayerContext,
  allRewards: readonly pbMsg.RewardItem[],
  reason: Reason = {},
): Promise<pbMsg.UserDataChange> {
  const { player } = context;
  const rewards = allRewards.filter((reward) => gameKnowsRewards(context, [reward]));
  const later = allRewards.filter((reward) => !rewards.includes(reward));
  if (later.length > 0) {
    const { cause = String(player.version + 1), until } = reason;
    await sendMail(context, player.uid, {
      ...laterGiftsMail,
      id: `later-${cause}`,
      rewards: later,
      until,
    });
  }
  const record = await player.readRecord();
  record.resourceData ??= pbMsg.UserResourceData.create();
  record.propertyData ??= pbMsg.UserPropertyData.create();
  const changes = rewards.map((reward) => addGift(record, toGift(reward)));
  const areas = ['resourceData', 'propertyData'] as const;
  return storeGiftsOrRefuse(context, record, { gifts: rewards, areas, changes, ...reason });
}

function addGift(record: pbMsg.UserData, { kind, id, amount: gain }: Gift) {
  const amount =
    kind === PropType.RESOURCE
      ? addResource(record.resourceData?.resMap ?? [], Number(id), gain)
      : addItem(record.propertyData?.unclaimedDatas ?? [], id, gain);
  return { itemType: kind, itemId: id, changeAmount: gain, amount };
}

function addResource(held: pbMsg.ResMap[], type: number, gain: number): number {
  const entry = held.find((one) => one.type === type) ?? pbMsg.ResMap.create({ type, value: 0 });
  if (!held.includes(entry)) held.push(entry);
  entry.value += gain;
  return entry.value;
}

function addItem(waiting: pbMsg.UnclaimedData[], itemId: string, gain: number): number {
  const entry =
    waiting.find((one) => one.itemId === itemId) ??
    pbMsg.UnclaimedData.create({ itemId, count: 0 });
  if (!waiting.includes(entry)) waiting.push(entry);
  entry.count += gain;
  return entry.count;
}
