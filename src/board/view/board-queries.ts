import { groupBy, pick } from '../../core/collections';
import type { Point, Rect } from '../../engine';
import type { BoardData } from '../model/board-data';
import { BoardFuncHelper } from '../model/board-func-helper';
import type { GameBoardGrid } from '../model/game-board-grid';
import { ItemType } from '../model/item-define';
import { ItemHelper } from '../model/item-helper';
import { TapProduceItem } from '../model/item-kinds';
import { orders, player } from '../model/ports';
import { isStoppedByEventEnd } from '../model/production';
import type { GameBoardView } from './game-board-view';

/* Questions that guides and hints ask about a board. None of them changes the board. */

/** Cells whose items are equal. At least one of the items can be moved. */
type MergeableGroup = GameBoardGrid[];
type MergeablePair = [movable: GameBoardGrid, partner: GameBoardGrid];

/**
 * Returns the cells of items that can be merged, grouped by item. Leaves out items that an order
 * wants.
 */
export function findPromptGrids({ gameBoard }: BoardData): MergeableGroup[] {
  const candidates = gameBoard.boardGrids.filter(({ item }) => {
    if (!item || item.isInvisible || item.isTopOfTheLine || item.taskNeed) return false;
    const { isCreator } = item.itemConfig;
    return isCreator === ItemType.Merge || isCreator === ItemType.Resource;
  });
  return [...groupBy(candidates, ({ item }) => item?.itemId).values()].filter(
    (group) => group.length > 1 && group.some(({ freeItem }) => freeItem),
  );
}

/**
 * Returns two cells whose items the player can merge. If one of these items is sealed, it is the
 * second one.
 */
export function findGuideGrids(board: BoardData): MergeablePair | [] {
  const [group = []] = pick(findPromptGrids(board));
  const [movable, ...partners] = movableFirst(group);
  const partner = partners.at(-1);
  return movable && partner ? [movable, partner] : [];
}

/**
 * Returns the cells whose producers can help to make an item that orders still lack. If there are
 * none, returns all of `grids`.
 */
function preferUseful(
  { boardType, gameBoard }: BoardData,
  grids: readonly GameBoardGrid[],
): readonly GameBoardGrid[] {
  const lacking = orders
    .getAllNeedItemIds(boardType)
    .filter((id) => !gameBoard.hasItemIdInBoard(id))
    .flatMap((id) => ItemHelper.itemConfigForId(id) ?? []);
  const useful = grids.filter(({ item }) =>
    (item ? ItemHelper.produceEntries(item.itemConfig) : [])
      .flatMap(({ id }) => ItemHelper.itemConfigForId(id) ?? [])
      .some((made) => lacking.some((row) => row.ownchain === made.ownchain && row.lv >= made.lv)),
  );
  return useful.length > 0 ? useful : grids;
}

/**
 * Whether a tap on this producer gives an item. That takes an item in the producer's store, energy
 * and a free cell.
 */
function canTapForItem(board: BoardData, { freeItem }: GameBoardGrid): boolean {
  if (!(freeItem instanceof TapProduceItem) || isStoppedByEventEnd(board, freeItem)) return false;
  const { canProduce, hasEndlessStoreNow, itemConfig } = freeItem;
  const energy = itemConfig.energyUse * BoardFuncHelper.energyCostFactor;
  return (hasEndlessStoreNow || canProduce) && player.energy() >= energy && !board.gameBoard.isFull;
}

export const suggestProducersToTap = (board: BoardData): readonly GameBoardGrid[] =>
  preferUseful(
    board,
    board.gameBoard.boardGrids.filter((grid) => canTapForItem(board, grid)),
  );

/**
 * Returns a list with the cell of a random producer that the player should tap, or an empty list if
 * there is none.
 */
export const findGuideProduceGrids = (board: BoardData): GameBoardGrid[] =>
  pick(suggestProducersToTap(board));

/** Returns the cells in which this item is visible. Items that can be moved come first. */
export const findGuideItemGrids = ({ gameBoard }: BoardData, itemId: string): GameBoardGrid[] =>
  movableFirst(
    gameBoard.boardGrids.filter(({ item }) => item?.itemId === itemId && !item.isInvisible),
  );

const movableFirst = (grids: readonly GameBoardGrid[]): GameBoardGrid[] =>
  [...grids].sort((a, b) => (a.item?.state ?? 0) - (b.item?.state ?? 0));

/**
 * Returns the cell of an item that the player can do without, so that a guide can send it to the
 * warehouse.
 */
export const anyNormalGridExceptProduceItem = (board: BoardData): GameBoardGrid | undefined =>
  pick(
    board.gameBoard.boardGrids.filter(({ freeItem: item }) => {
      if (!item || item.taskNeed || !ItemHelper.isItemLineAllSameType(item.itemId)) return false;
      return !ItemHelper.isProduceItemType(item.itemConfig.isCreator);
    }),
  )[0];

/** Returns where a cell is on the screen, with a small margin around it. */
export function gridRectAt(board: GameBoardView, columnAndRow: Readonly<Point>): Rect | undefined {
  const grid = board.boardData.gameBoard.gridAt(columnAndRow);
  if (!grid) return undefined;
  const { x, y, width, height } = grid.rect;
  const low = board.toScreen({ x: x - ROOM, y: y - ROOM });
  const high = board.toScreen({ x: x + width + ROOM, y: y + height + ROOM });
  return { ...low, width: high.x - low.x, height: high.y - low.y };
}

const ROOM = 5;
