import type { BoardData } from '../../board/model/board-data';
import { ItemHelper, type ItemRow } from '../../board/model/item-helper';
import { MidAtumBonusModel } from '../../config/models';
import { mergeRewardsForDisplay, rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { BASE_ITEM_ID, type UserMiniBoardDataModel } from './user-mini-board-data-model';

const { REWARD_TYPE_MERGE_ITEM, REWARD_TYPE_STAR } = pbMsg.EnRewardType;

/** At the end of a run, this many moons of level 1 become a star. */
export const MOONS_PER_STAR = 4;

/** Returns the mini board's chain, from the moon of level 1 up to the moon cake. */
export const moonLine = (): readonly ItemRow[] =>
  ItemHelper.itemConfigsWithLineId(ItemHelper.itemConfigForId(BASE_ITEM_ID)?.ownchain ?? '');

export const topItemId = (): string => moonLine().at(-1)?.id ?? '';

export const highestMoonLevel = ({ gameBoard }: BoardData): number =>
  moonLine().findLast(({ id }) => gameBoard.hasItemIdInBoard(id))?.lv ?? 0;

/**
 * Returns the reward for the next moon cake if the player has already made `earlierCakes` others.
 * The last row of the table also applies to all further cakes.
 */
export function completionReward(earlierCakes: number): pbMsg.RewardItem[] {
  const rows = MidAtumBonusModel.modelsArray;
  const row = rows[Math.min(earlierCakes, rows.length - 1)];
  return row ? rewardsOfProps(String(row.bonus)) : [];
}

/** The result of a run of the event. */
export interface Settlement {
  /**
   * Number of moon cakes in the run, including those that are handed in automatically at its end.
   */
  readonly completions: number;
  readonly rewards: readonly pbMsg.RewardItem[];
}

/**
 * Returns what a run still owes at its end: prizes go to the main board, moon cakes count as handed
 * in, and all other moons become stars.
 */
export function getMiniBoardRewards(data: UserMiniBoardDataModel): Settlement {
  const itemIds = [
    ...(data.board?.gameBoard.freeItems ?? []).map(({ itemId }) => itemId),
    ...data.unclaimedData.datas.flatMap(({ itemId, count }) => Array<string>(count).fill(itemId)),
  ];
  const rewards: pbMsg.RewardItem[] = [];
  let completions = data.getRewardCount;
  let moons = 0;
  for (const itemId of itemIds) {
    const level = moonLine().find(({ id }) => id === itemId)?.lv;
    if (itemId === topItemId()) rewards.push(...completionReward(completions++));
    else if (level) moons += 2 ** (level - 1);
    else rewards.push(pbMsg.RewardItem.create({ type: REWARD_TYPE_MERGE_ITEM, itemId, amount: 1 }));
  }
  const amount = Math.floor(moons / MOONS_PER_STAR);
  if (amount > 0) rewards.push(pbMsg.RewardItem.create({ type: REWARD_TYPE_STAR, amount }));
  return { completions, rewards: mergeRewardsForDisplay(rewards) };
}
