import { groupBy, pickRandom } from '../../core/collections';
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

/*
 * What guides and hints ask of a board. None of it changes anything.
 */

/** Cells whose items can be merged with each other, kind by kind, and that no order asks for. */
export function findPromptGrids({ gameBoard }: BoardData): GameBoardGrid[][] {
  const candidates = gameBoard.boardGrids.filter(({ item }) => {
    if (!item || item.isInvisible || item.isTopOfTheLine || item.taskNeed) return false;
    const { isCreator } = item.itemConfig;
    return isCreator === ItemType.Merge || isCreator === ItemType.Resource;
  });
  return [...groupBy(candidates, ({ item }) => item?.itemId).values()].filter(
    (group) => group.length > 1 && group.some(({ freeItem }) => freeItem),
  );
}

/** Two of a kind, of which the first can be moved; or none. */
export function findGuideGrids(board: BoardData): GameBoardGrid[] {
  const [group = []] = pickRandom(findPromptGrids(board));
  const [first, last] = [group.find(({ freeItem }) => freeItem), group.at(-1)];
  if (!first || !last) return [];
  return first === last ? [first, group[0] as GameBoardGrid] : [first, last];
}

/** Of these producers, the ones that make what an order still lacks; all when none does. */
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

/** Whether so many taps on that producer give something each: there is stock, energy and room. */
export function canTap(board: BoardData, { freeItem }: GameBoardGrid, times = 1): boolean {
  if (!(freeItem instanceof TapProduceItem) || isStoppedByEventEnd(board, freeItem)) return false;
  const { produceCount, needsNoStore, itemConfig } = freeItem;
  const energy = itemConfig.energyUse * (times - 1 + BoardFuncHelper.energyCostFactor);
  const { validGridCount: room } = board.gameBoard;
  return (needsNoStore || produceCount >= times) && player.energy() >= energy && room >= times;
}

export const findTapGrids = (board: BoardData): readonly GameBoardGrid[] =>
  preferUseful(
    board,
    board.gameBoard.boardGrids.filter((grid) => canTap(board, grid)),
  );

/** One of the producers worth a tap, or none. */
export const findGuideProduceGrids = (board: BoardData): GameBoardGrid[] =>
  pickRandom(findTapGrids(board));

/** Cells with such an item that can be seen, those that can be moved first. */
export const findGuideItemGrids = ({ gameBoard }: BoardData, itemId: string): GameBoardGrid[] =>
  gameBoard.boardGrids
    .filter(({ item }) => item?.itemId === itemId && !item.isInvisible)
    .sort((a, b) => (a.item?.state ?? 0) - (b.item?.state ?? 0));

/** One that nobody misses when it goes to the warehouse. */
export const anyNormalGridExceptProduceItem = ({ gameBoard }: BoardData) =>
  pickRandom(
    gameBoard.boardGrids.filter(({ freeItem: item }) => {
      if (!item || item.taskNeed || !ItemHelper.isItemLineAllSameType(item.itemId)) return false;
      return !ItemHelper.isProduceItemType(item.itemConfig.isCreator);
    }),
  )[0];

/** The cell with a little room round it, on the screen. */
export function gridRectAt(board: GameBoardView, vector: Readonly<Point>): Rect | undefined {
  const grid = board.boardData.gameBoard.gridAt(vector);
  if (!grid) return undefined;
  const { x, y, width, height } = grid.rect;
  const low = board.toScreen({ x: x - ROOM, y: y - ROOM });
  const high = board.toScreen({ x: x + width + ROOM, y: y + height + ROOM });
  return { ...low, width: high.x - low.x, height: high.y - low.y };
}

const ROOM = 5;
