import { LevelModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';

/** Of names on cream. */
export const INK = '#4B2A4A';

export interface LevelUp {
  readonly level: number;
  /** They wait in the box of the board already. */
  readonly rewards: readonly pbMsg.RewardItem[];
}

/** What comes with the rise from this level; past the end of the table as from its last one. */
export function rewardsOfLevel(level: number): pbMsg.RewardItem[] {
  const row = LevelModel.getModelById(String(level)) ?? LevelModel.modelsArray.at(-1);
  const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;
  return (row?.reward ?? []).map((itemId) => pbMsg.RewardItem.create({ type, itemId, amount: 1 }));
}

/** Turns enough experience into one level and gives its rewards; null when there is too little. */
export function levelUp(): LevelUp | null {
  const { userData } = PlayerManager.instance;
  if (!userData.upgrade()) return null;
  const rewards = rewardsOfLevel(userData.level - 1);
  for (const { itemId } of rewards) {
    userData.unclaimedData.addItem(itemId, GetType.LevelUp);
    userData.statisticData.addNewMergeItemId(itemId);
  }
  Entry.getManager(EventManager)?.dispatchEvent(EventName.UP_LEVEL);
  return { level: userData.level, rewards };
}
