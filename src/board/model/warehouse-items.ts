import { TickManager } from '../../core/tick-manager';
import type { Point } from '../../engine';
import type { WareHouseGrid } from '../../player/user-unclaimed-item-model';
import type { BoardData } from './board-data';
import type { GameBoardGrid } from './game-board-grid';
import { BoxItemState } from './item-define';
import { ItemFactory } from './item-factory';
import { putItemInBoardManually } from './move-items';

type Slot = Pick<WareHouseGrid, 'itemData'>;

/** Moves an item from its cell into a slot. Returns whether there was one, and room for it. */
export function storeItem(grid: GameBoardGrid, slot: Slot): boolean {
  if (!grid.freeItem || slot.itemData) return false;
  slot.itemData = grid.freeItem.serialization();
  // Its payload goes along, so nothing is credited yet.
  grid.item = null;
  return true;
}

/** Moves the item of a slot to the board, where it catches up on its time away. */
export function takeBackItem(
  board: BoardData,
  slot: Slot,
  from: Readonly<Point>,
): GameBoardGrid | null {
  const item = slot.itemData && ItemFactory.restoreItem(slot.itemData);
  const grid = item && putItemInBoardManually(board, item, from);
  if (!grid) return null;
  item.advanceTo(TickManager.timestamp);
  slot.itemData = null;
  return grid;
}

/** How far a stored box has come, if it was put away while it was being opened. */
export function storedBoxState({ itemData: item }: Slot): 'opening' | 'open' | null {
  if (item?.unlockState !== BoxItemState.Unlocking) return null;
  return item.endCoolDownTs > TickManager.timestamp ? 'opening' : 'open';
}
