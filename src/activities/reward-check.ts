import { ItemHelper } from '../board/model/item-helper';
import { MaincardModel, SeasoncardModel } from '../config/models';
import { findResourceReward } from '../player/reward-kinds';
import { pbMsg } from '../protocol/messages';

const { EnRewardType } = pbMsg;

/** These numbers are sent in reports. */
export enum RewardFault {
  NoAmount = -3,
  NoSuchItem = -4,
  UnknownType = -5,
}

/** Types of rewards whose id and amount are checked by the features that grant them. */
const checkedByOwners: ReadonlySet<number> = new Set([
  EnRewardType.REWARD_TYPE_HOTSALE_CARD,
  EnRewardType.REWARD_TYPE_AVATAR_BOX,
  EnRewardType.REWARD_TYPE_BUSINESS_CARD,
  EnRewardType.REWARD_TYPE_NATIONAL_PASS,
  EnRewardType.REWARD_TYPE_GROWTH_FUND,
  EnRewardType.REWARD_TYPE_LIFELONG__FUND,
]);

/**
 * Returns why this version of the game can't grant a reward from the server; undefined if it can.
 */
export function rewardFault({ type, itemId, amount }: pbMsg.RewardItem): RewardFault | undefined {
  if (findResourceReward(type)) return amount > 0 ? undefined : RewardFault.NoAmount;
  if (type === EnRewardType.REWARD_TYPE_MERGE_ITEM) {
    return amount >= 1 && ItemHelper.itemConfigForId(itemId) ? undefined : RewardFault.NoSuchItem;
  }
  if (type === EnRewardType.REWARD_TYPE_CARD) {
    const card = MaincardModel.getModelById(itemId) ?? SeasoncardModel.getModelById(itemId);
    return card ? undefined : RewardFault.NoSuchItem;
  }
  return checkedByOwners.has(type) ? undefined : RewardFault.UnknownType;
}
