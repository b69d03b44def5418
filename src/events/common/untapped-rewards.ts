import type { BoardData } from '../../board/model/board-data';
import { ItemFactory } from '../../board/model/item-factory';
import { ResourceItem } from '../../board/model/item-kinds';
import { rewardTypeOfResource } from '../../player/reward-kinds';
import { mergeRewardsForDisplay } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';

/**
 * Returns the rewards that the player could have collected by a tap, from a board that is about to
 * be removed and from its box of waiting items. They belong to the player, so the caller pays them.
 */
export function untappedRewards(
  { gameBoard }: BoardData,
  waiting: readonly { readonly itemId: string; readonly count: number }[],
): pbMsg.RewardItem[] {
  const lying = gameBoard.freeItems.map(({ itemId }) => ({ itemId, count: 1 }));
  const rewards = [...lying, ...waiting].flatMap(({ itemId, count }) => {
    const item = ItemFactory.createItem(itemId);
    const type = item instanceof ResourceItem ? rewardTypeOfResource(item.resType) : undefined;
    if (!(item instanceof ResourceItem) || type === undefined) return [];
    return pbMsg.RewardItem.create({ type, amount: item.resRewardCount * count });
  });
  return mergeRewardsForDisplay(rewards);
}
