import { TickManager } from '../../core/tick-manager';
import type { Point } from '../../engine';
import type { WareHouseGrid } from '../../player/user-unclaimed-item-model';
import type { BoardData } from './board-data';
import type { GameBoardGrid } from './game-board-grid';
import { BoxItemState } from './item-define';
import { ItemFactory } from './item-factory';
import { putItemInBoardManually } from './move-items';

type Slot = Pick<WareHouseGrid, 'itemData'>;

/**
 * Moves an item from its cell to a slot. Returns false if the cell has no free item, or if the slot
 * is taken.
 */
export function storeItem(grid: GameBoardGrid, slot: Slot): boolean {
  if (!grid.freeItem || slot.itemData) return false;
  slot.itemData = grid.freeItem.serialization();
  // The item still exists, so `removeItemAndNotify` would be wrong here: live events would already
  // pay for what they have put on the item.
  grid.item = null;
  return true;
}

/** Moves a stored item to the board, where it catches up on the time that has passed meanwhile. */
export function moveToBoard(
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

/**
 * Returns whether a box that was being opened when it was stored is still being opened, or is open
 * by now. Returns null for all other items.
 */
export function boxOpeningState({ itemData: item }: Slot): 'running' | 'finished' | null {
  if (item?.unlockState !== BoxItemState.Unlocking) return null;
  return item.endCoolDownTs > TickManager.timestamp ? 'running' : 'finished';
}
