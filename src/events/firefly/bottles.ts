import type { BaseItem } from '../../board/model/base-item';
import type { BoardData } from '../../board/model/board-data';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { GridChangeSource } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import { ItemHelper } from '../../board/model/item-helper';
import { CollectItem } from '../../board/model/item-kinds';
import { removeItemAndNotify } from '../../board/model/move-items';
import { ProduceItem } from '../../board/model/produce-item';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import type { BottleChange } from './ports';

/*
 * The player has one bottle. Fireflies fill it; after its gifts are taken, the next empty one
 * replaces it.
 */

export const STARTER_BOTTLE = '10280';
const EMPTY_LINE = '20050';
const FULL_LINE = '20049';

export const isEmptyBottle = ({ itemConfig }: BaseItem): boolean =>
  itemConfig.ownchain === EMPTY_LINE;
export const isFullBottle = ({ itemConfig }: BaseItem): boolean =>
  itemConfig.ownchain === FULL_LINE;
export const isBottle = (item: BaseItem): boolean => isEmptyBottle(item) || isFullBottle(item);

/**
 * Puts the fireflies into the first bottle with room. If that fills it, the full bottle replaces it
 * at once.
 */
export function fillBottle({ gameBoard }: BoardData, fireflies: number): BottleChange {
  const grid = gameBoard.boardGrids.find(({ freeItem }) => freeItem instanceof CollectItem);
  if (!grid) return { bottle: null, hasFilled: false };
  const bottle = grid.item as CollectItem;
  bottle.addValue(fireflies);
  const full = bottle.hadAchieved ? ItemFactory.createItem(bottle.changeItemId) : null;
  if (full) {
    removeItemAndNotify(grid, GridChangeSource.DISAPPEAR, full);
    playerPorts.report('bottle_point_finish', { bottle_id: bottle.itemId });
  }
  return { bottle: grid, hasFilled: full !== null };
}

/**
 * Returns the items that a full bottle still contains, as a reward. They don't vary as usual: the
 * player gets only the item that the bottle gives most often.
 */
export function giftsLeftIn(item: BaseItem): pbMsg.RewardItem[] {
  if (!(item instanceof ProduceItem) || !isFullBottle(item)) return [];
  const [gift] = ItemHelper.produceEntries(item.itemConfig);
  const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;
  return gift
    ? [pbMsg.RewardItem.create({ type, itemId: gift.id, amount: item.produceCount })]
    : [];
}

export function removeWaitingBottles(): void {
  const { unclaimedItemData } = PlayerManager.instance.userData.unclaimedData;
  unclaimedItemData.clearLineItems([EMPTY_LINE, FULL_LINE]);
}

/** Returns the cells that are empty now. */
export function removeBottlesFromBoard({ gameBoard }: BoardData): GameBoardGrid[] {
  const grids = gameBoard.boardGrids.filter(({ item }) => item && isBottle(item));
  for (const grid of grids) removeItemAndNotify(grid, GridChangeSource.DISAPPEAR);
  return grids;
}
