// The server uses this file too, so it must not import the engine.
import { PropType } from '../core/game-enum';
import { pbMsg } from '../protocol/messages';
import { ResourceType } from './resource-type';

const { EnRewardType } = pbMsg;

interface ResourceReward {
  readonly reward: pbMsg.EnRewardType;
  readonly resource: ResourceType;
  /** Set if the reward has other icons than the resource. */
  readonly looksDifferent?: true;
}

/** Rewards that are an amount of a resource. */
const resourceRewards: readonly ResourceReward[] = [
  { reward: EnRewardType.REWARD_TYPE_COIN, resource: ResourceType.Coin },
  { reward: EnRewardType.REWARD_TYPE_POWER, resource: ResourceType.Power },
  { reward: EnRewardType.REWARD_TYPE_DIAMOND, resource: ResourceType.Diamond },
  { reward: EnRewardType.REWARD_TYPE_AD_COUPON, resource: ResourceType.Video },
  { reward: EnRewardType.REWARD_TYPE_STAR, resource: ResourceType.Star },
  { reward: EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE, resource: ResourceType.OmnipotentPuzzle },
  {
    reward: EnRewardType.REWARD_TYPE_CUP_STAR,
    resource: ResourceType.CupStar,
    looksDifferent: true,
  },
  {
    reward: EnRewardType.REWARD_TYPE_SCRATCH,
    resource: ResourceType.ScratchCoin,
    looksDifferent: true,
  },
  {
    reward: EnRewardType.REWARD_TYPE_HALLOWEEN,
    resource: ResourceType.Hammer,
    looksDifferent: true,
  },
];

export const findResourceReward = (type: number): ResourceReward | undefined =>
  resourceRewards.find(({ reward }) => reward === type);

export const rewardTypeOfResource = (type: number): pbMsg.EnRewardType | undefined =>
  resourceRewards.find(({ resource }) => resource === type)?.reward;

/** Reward types for the kinds in the props table that aren't resources. */
const propRewards: Readonly<Partial<Record<number, pbMsg.EnRewardType>>> = {
  [PropType.ITEM]: EnRewardType.REWARD_TYPE_MERGE_ITEM,
  [PropType.AVATAR_FRAME]: EnRewardType.REWARD_TYPE_AVATAR_BOX,
  [PropType.CARD]: EnRewardType.REWARD_TYPE_BUSINESS_CARD,
  [PropType.HOT_SELL]: EnRewardType.REWARD_TYPE_HOTSALE_CARD,
  [PropType.MAIN_CARD]: EnRewardType.REWARD_TYPE_CARD,
  [PropType.MATCH_CARD]: EnRewardType.REWARD_TYPE_CARD,
};

/**
 * Returns the rewards in a row of the props table. The first slot that isn't complete ends the
 * list.
 */
export function rewardsOfPropsRow(
  row: pbMsg.Props,
  warn: (text: string) => void = console.warn,
): pbMsg.RewardItem[] {
  const slots = [
    [row.itemtype1, row.item1, row.itemnum1],
    [row.itemtype2, row.item2, row.itemnum2],
    [row.itemtype3, row.item3, row.itemnum3],
    [row.itemtype4, row.item4, row.itemnum4],
    [row.itemtype5, row.item5, row.itemnum5],
  ] as const;
  const rewards: pbMsg.RewardItem[] = [];
  for (const [kind, item, amount] of slots) {
    if (!kind || !item || !amount) break;
    const isResource = kind === PropType.RESOURCE;
    const type = isResource ? rewardTypeOfResource(Number(item)) : propRewards[kind];
    if (type === undefined) {
      warn(
        `Row ${row.id} of the props table contains an unknown reward: kind ${kind}, item ${item}.`,
      );
    } else {
      rewards.push(pbMsg.RewardItem.create({ type, itemId: isResource ? '' : item, amount }));
    }
  }
  return rewards;
}
