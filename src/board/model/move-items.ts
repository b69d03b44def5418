import type { Point } from '../../engine';
import type { BaseItem } from './base-item';
import type { BoardData } from './board-data';
import type { GameBoardGrid } from './game-board-grid';
import { GridChangeSource } from './item-define';
import { ItemHelper } from './item-helper';
import { boardHooks, player } from './ports';

export interface PutResult {
  readonly item: BaseItem;
  /**
   * The item's cell. Null if the item found no place on the board and waits among the unclaimed
   * items.
   */
  readonly putGrid: GameBoardGrid | null;
}

/**
 * Puts an item into the free cell closest to the point `from`. Returns null if the board is full or
 * doesn't take such items; the caller has to keep the item then.
 */
export function putItemInBoardManually(
  { boardType, gameBoard, gameBubbles }: BoardData,
  item: BaseItem,
  from: Readonly<Point>,
): GameBoardGrid | null {
  if (!ItemHelper.canLieOn(boardType, item.itemId)) return null;
  // Cells under a bubble are used last, because the player can't see an item there.
  const hidden = gameBubbles.map(({ position }) => gameBoard.touchTest(position));
  const grid = gameBoard.nearestEmptyGrid(from, hidden) ?? gameBoard.nearestEmptyGrid(from);
  if (grid) {
    grid.item = item;
    player.discover(item.itemId);
    saveGameIfValuable(item);
  }
  return grid;
}

/**
 * Puts a new item into the free cell closest to the point `from`. If there is none, the item waits
 * among the unclaimed items.
 */
export function putItemInBoard(board: BoardData, item: BaseItem, from: Readonly<Point>): PutResult {
  const putGrid = putItemInBoardManually(board, item, from);
  if (!putGrid) player.keepForLater(item.itemId);
  return { item, putGrid };
}

/**
 * Takes an item off the board for good, and puts `next` in its place if it is given. Live events
 * then pay the player for what they had put on the item (its payload).
 */
export function removeItemAndNotify(
  grid: GameBoardGrid,
  source: GridChangeSource,
  next?: BaseItem,
): void {
  const { item } = grid;
  grid.item = next ?? null;
  if (item) boardHooks.itemLeft.emit(item, grid, source);
}

/**
 * Takes several items off the board for good. All cells are emptied first, and then live events pay
 * for what was on the items. A live event may let a butterfly fly on to another item, and that must
 * not be an item that is about to go.
 */
export function removeItemsAndNotify(
  grids: readonly GameBoardGrid[],
  source: GridChangeSource,
): void {
  const taken = grids.map((grid) => ({ grid, item: grid.item }));
  for (const grid of grids) grid.item = null;
  for (const { item, grid } of taken) if (item) boardHooks.itemLeft.emit(item, grid, source);
}

/** An item that was taken off the board, and the cell where it was. */
export interface ItemFromCell {
  readonly item: BaseItem;
  readonly grid: GameBoardGrid;
}

/**
 * Takes one item for each id off the board, or none at all if one is missing. Takes items with a
 * balloon only if there are no others.
 */
export function tryTakeItems(board: BoardData, itemIds: readonly string[]): ItemFromCell[] | null {
  const stock = board.gameBoard.boardGrids
    .flatMap((grid) => (grid.freeItem ? { item: grid.freeItem, grid } : []))
    .sort((a, b) => Number(a.item.payload.hasBalloon) - Number(b.item.payload.hasBalloon));
  const taken = itemIds.flatMap((itemId) => {
    const index = stock.findIndex(({ item }) => item.itemId === itemId);
    return index < 0 ? [] : stock.splice(index, 1);
  });
  if (taken.length < itemIds.length) return null;
  removeItemsAndNotify(
    taken.map(({ grid }) => grid),
    GridChangeSource.TAKE,
  );
  return taken;
}

/** Saves the game at once if the player's new item took long to make. */
export function saveGameIfValuable({ itemConfig: { isCreator, lv } }: BaseItem): void {
  if (lv >= 6 || (lv >= 4 && ItemHelper.isProduceItemType(isCreator))) player.save();
}
