import { announceChangeAndDiscoveries } from './board-change';
import type { BoardData } from './board-data';
import type { GameBoardGrid } from './game-board-grid';
import { GameItemOperateData } from './game-item-operate-data';
import { GridChangeSource, ItemInitialState, ItemState } from './item-define';
import { uncoverNeighbours } from './merge-items';
import { removeItemAndNotify, saveGameIfValuable } from './move-items';
import { player } from './ports';
import { BoxProduceItem, ProduceItem } from './produce-item';

/** Sells the item in a cell. Returns false and changes nothing if it isn't for sale. */
export function sellItem(board: BoardData, grid: GameBoardGrid): boolean {
  const { item } = grid;
  if (!item || !new GameItemOperateData(board, item).canBeSell) return false;
  const { sellPrice } = item.itemConfig;
  if (sellPrice > 0) player.collect(board.kind.saleResource, sellPrice, grid);
  removeItemAndNotify(grid, GridChangeSource.SALE);
  announceChangeAndDiscoveries(board);
  return true;
}

/**
 * Frees a sealed item. Returns the neighbouring cells whose items were covered and are now visible.
 */
export function unsealItem(board: BoardData, grid: GameBoardGrid): { uncovered: GameBoardGrid[] } {
  const { item } = grid;
  if (item?.state !== ItemState.Sealed) return { uncovered: [] };
  item.state = ItemState.Normal;
  const { mergeState } = item.itemConfig;
  // The player may have paid to free the item, so it must not be sealed again. It begins with an
  // empty store instead.
  const isSealing = mergeState === ItemInitialState.Sealed;
  item.applyInitialState(isSealing ? ItemInitialState.EmptyStore : mergeState);
  player.discover(item.itemId);
  saveGameIfValuable(item);
  const uncovered = uncoverNeighbours(board, grid);
  announceChangeAndDiscoveries(board);
  return { uncovered };
}

/** The box is being opened now, and the covered items around it have become visible. */
export interface UncoveredCells {
  readonly isUnlocking: true;
  readonly uncovered: readonly GameBoardGrid[];
}

/** The box stays closed, because another one is already being opened. */
export interface OtherBox {
  readonly isUnlocking: false;
  /** Cell of the other box, or null if that box is in the warehouse. */
  readonly other: GameBoardGrid | null;
}

/**
 * Starts opening a box. Only one box can be opening at a time, on the board or in the warehouse.
 */
export function startOpeningBox(board: BoardData, grid: GameBoardGrid): UncoveredCells | OtherBox {
  const other = board.gameBoard.tryGetBoxBeingUnlock() ?? null;
  if (other || player.hasBoxBeingUnlockInWare()) return { isUnlocking: false, other };
  if (grid.freeItem instanceof BoxProduceItem) grid.freeItem.unlock();
  const uncovered = uncoverNeighbours(board, grid);
  player.save();
  announceChangeAndDiscoveries(board);
  return { isUnlocking: true, uncovered };
}

/** Skips seconds of a producer's refill. Returns false if no refill is running. */
export function speedUpItem(board: BoardData, { item }: GameBoardGrid, seconds: number): boolean {
  if (!(item instanceof ProduceItem) || !item.isRefilling) return false;
  item.speedUp(seconds);
  if (item instanceof BoxProduceItem) player.save();
  announceChangeAndDiscoveries(board);
  return true;
}
