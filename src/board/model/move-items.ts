import type { Point } from '../../engine';
import type { BaseItem } from './base-item';
import type { BoardData } from './board-data';
import type { GameBoardGrid } from './game-board-grid';
import { GridChangeSource } from './item-define';
import { ItemHelper } from './item-helper';
import { boardHooks, player } from './ports';

export interface PutResult {
  readonly item: BaseItem;
  /** Nothing when the board was full: the item waits in the box of unclaimed ones. */
  readonly putGrid: GameBoardGrid | null;
}

/**
 * Puts an item into the free cell next to where it comes from. Returns null, and leaves it to the caller,
 * when the board is full or the item belongs on another one.
 */
export function putItemInBoardManually(
  { boardType, gameBoard, gameBubbles }: BoardData,
  item: BaseItem,
  from: Readonly<Point>,
): GameBoardGrid | null {
  if (!ItemHelper.canLieOn(boardType, item.itemId)) return null;
  // What lies under a bubble can't be seen.
  const hidden = gameBubbles.map(({ position }) => gameBoard.touchTest(position));
  const grid = gameBoard.nearestEmptyGrid(from, hidden) ?? gameBoard.nearestEmptyGrid(from);
  if (grid) {
    grid.item = item;
    recordDiscovery(item);
  }
  return grid;
}

/** The same for a new item, which is kept for the player when there is no room. */
export function putItemInBoard(board: BoardData, item: BaseItem, from: Readonly<Point>): PutResult {
  const putGrid = putItemInBoardManually(board, item, from);
  if (!putGrid) player.keepForLater(item.itemId);
  return { item, putGrid };
}

/** Takes an item off the board for good. Whatever is given for it comes in the same step. */
export function takeItem(
  grid: GameBoardGrid,
  source: GridChangeSource,
  successor: BaseItem | null = null,
): void {
  const { item } = grid;
  grid.item = successor;
  if (item) boardHooks.itemLeft.emit(item, grid, source);
}

/** The same for several at once: a butterfly that leaves one must not settle on another that goes too. */
export function takeItemsFromCells(
  grids: readonly GameBoardGrid[],
  source: GridChangeSource,
): void {
  const taken = grids.map((grid) => ({ grid, item: grid.item }));
  for (const grid of grids) grid.item = null;
  for (const { item, grid } of taken) if (item) boardHooks.itemLeft.emit(item, grid, source);
}

/** Takes one item for each id, or none at all; one with a balloon only when there is no other. */
export function takeItemsById(
  { gameBoard }: BoardData,
  itemIds: readonly string[],
): { readonly item: BaseItem; readonly grid: GameBoardGrid }[] | null {
  const stock = gameBoard.boardGrids
    .flatMap((grid) => (grid.freeItem ? { item: grid.freeItem, grid } : []))
    .sort((a, b) => Number(a.item.payload.hasBalloon) - Number(b.item.payload.hasBalloon));
  const taken = itemIds.flatMap((itemId) => {
    const index = stock.findIndex(({ item }) => item.itemId === itemId);
    return index < 0 ? [] : stock.splice(index, 1);
  });
  if (taken.length < itemIds.length) return null;
  takeItemsFromCells(
    taken.map(({ grid }) => grid),
    GridChangeSource.TAKE,
  );
  return taken;
}

/** The player knows the item from now on. What took long to make is saved at once. */
export function recordDiscovery({ itemId, itemConfig: { isCreator, lv } }: BaseItem): void {
  player.discover(itemId);
  if (lv >= 6 || (lv >= 4 && ItemHelper.isProduceItemType(isCreator))) player.save();
}
