import { LevelModel } from '../config/models';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { pbMsg } from '../protocol/messages';
import { GetType, ResourceType } from './resource-type';
import { UpdateUnclaimedDisplayItem } from './server-changes';
import type { UserDataModel } from './user-data-model';

export interface LevelUp {
  readonly level: number;
  /** Already added to the player's unclaimed items. */
  readonly rewards: readonly pbMsg.RewardItem[];
}

/** Levels above the end of the table use its last row. */
const rowOf = (level: number) =>
  LevelModel.getModelById(String(level)) ?? LevelModel.modelsArray.at(-1);

/** Returns the experience that leads from this level to the next. 0 at the last level. */
export const expNeededAt = (level: number): number => rowOf(level)?.needxp ?? 0;

/** Returns the rewards for completing this level, not for reaching it. */
export function rewardsForCompletingLevel(level: number): pbMsg.RewardItem[] {
  const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;
  const itemIds = rowOf(level)?.reward ?? [];
  return itemIds.map((itemId) => pbMsg.RewardItem.create({ type, itemId, amount: 1 }));
}

/**
 * Returns all experience that the player has ever gained. Unlike the resource, it doesn't drop at a
 * level-up.
 */
export function totalExp({ level, resData }: UserDataModel): number {
  let total = resData.getResourceByType(ResourceType.Exp);
  for (let past = 1; past < level; past++) total += expNeededAt(past);
  return total;
}

/**
 * Returns the level of a player with this total experience, but at most `highest`. `share` is the
 * progress within that level, from 0 to 1.
 */
export function levelAtTotalExp(total: number, highest: number): { level: number; share: number } {
  let level = 1;
  let exp = total;
  for (; level < highest && exp >= expNeededAt(level); level++) exp -= expNeededAt(level);
  const need = expNeededAt(level);
  return { level, share: need > 0 ? Math.min(exp / need, 1) : 1 };
}

/**
 * Turns experience into levels for as long as there is enough. A level and its rewards are added
 * without an `await` in between, so no save contains one without the other. `onLevel` is called
 * before `UP_LEVEL` is sent.
 */
export function gainLevelsAndRewards(record: UserDataModel, onLevel: (up: LevelUp) => void): void {
  while (record.upgrade()) {
    const { level } = record;
    const rewards = rewardsForCompletingLevel(level - 1);
    for (const { itemId } of rewards) {
      record.unclaimedData.addItem(itemId, GetType.LevelUp);
      record.statisticData.addNewMergeItemId(itemId);
    }
    onLevel({ level, rewards });
    EventManager.dispatch(UpdateUnclaimedDisplayItem);
    EventManager.dispatch(EventName.UP_LEVEL);
  }
}
