import { PropsModel } from '../config/models';
import { Logger } from '../core/logger';
import { pbMsg } from '../protocol/messages';
import { rewardsOfPropsRow } from './reward-kinds';

const { EnRewardType } = pbMsg;

export function rewardsOfProps(id: string): pbMsg.RewardItem[] {
  const row = PropsModel.getModelById(id);
  return row ? rewardsOfPropsRow(row, (text) => Logger.warn(text)) : [];
}

export const totalRewardAmount = (
  type: pbMsg.EnRewardType,
  rewards: readonly pbMsg.RewardItem[],
): number => rewards.reduce((sum, reward) => sum + (reward.type === type ? reward.amount : 0), 0);

/**
 * Combines rewards of the same type and id for display. The unlocking of a pass is left out,
 * because the player sees it on the pass itself.
 */
export function mergeRewardsForDisplay(rewards: readonly pbMsg.RewardItem[]): pbMsg.RewardItem[] {
  const merged: pbMsg.RewardItem[] = [];
  for (const { type, itemId, amount } of rewards) {
    if (type === EnRewardType.REWARD_TYPE_NATIONAL_PASS) continue;
    const same = merged.find((one) => one.type === type && one.itemId === itemId);
    if (same) same.amount += amount;
    else merged.push(pbMsg.RewardItem.create({ type, itemId, amount }));
  }
  return merged.filter(({ amount }) => amount > 0);
}
