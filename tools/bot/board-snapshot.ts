import type { BaseItem } from '../../src/board/model/base-item';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemState } from '../../src/board/model/item-define';
import { ItemHelper } from '../../src/board/model/item-helper';
import { canMergeWith } from '../../src/board/model/merge-items';
import { groupBy } from '../../src/core/collections';
import { PlayerManager } from '../../src/player/player-manager';
import type { ResourceType } from '../../src/player/resource-type';
import type { UnclaimedData } from '../../src/player/unclaimed-data';
import type { BaseTask } from '../../src/tasks/base-task';
import { TaskManager } from '../../src/tasks/task-manager';
import { Ledger } from './ledger';

/** With fewer empty cells than this, the board counts as nearly full. */
export const FEW_EMPTY_CELLS = 5;
/**
 * With at least this many empty cells, the board has plenty of room, for example for items from the
 * warehouse.
 */
export const MANY_EMPTY_CELLS = 10;

/**
 * A start point for icons that fly to their place. Some rules ask for it, but it only matters on a
 * screen.
 */
export const NOWHERE = { x: 0, y: 0 };

export const mainBoard = (): BoardData =>
  BoardController.boardDatas.get(BoardType.MAIN) as BoardData;

/** Returns the board that contains the cell. */
export const boardWith = (grid: GameBoardGrid): BoardData =>
  [...BoardController.boardDatas.values()].find(
    ({ gameBoard }) => gameBoard.gridAt(grid.vector) === grid,
  ) ?? mainBoard();

export const chainOf = (itemId: string): string =>
  ItemHelper.itemConfigForId(itemId)?.ownchain ?? '';

export const balanceOf = (type: ResourceType): number =>
  PlayerManager.instance.userResData.getResourceByType(type);

export const bubbleIdsOn = (board: BoardData | null | undefined): string[] =>
  board?.gameBubbles.map(({ id }) => id) ?? [];

/** Returns how many of each item are on a board and in the box of items that wait for it. */
export function countItems(board: BoardData | null | undefined, box: UnclaimedData): Ledger {
  const items = Ledger.of(box.datas.map(({ itemId, count }) => [itemId, count]));
  for (const { item } of board?.gameBoard.boardGrids ?? []) if (item) items.add(item.itemId, 1);
  return items;
}

export interface Cell extends GameBoardGrid {
  readonly item: BaseItem;
}

/** Two equal items that merge if the one at `grid` is dragged to the one at `to`. */
export interface Pair {
  readonly grid: Cell;
  readonly to: Cell;
  /** Whether the item at `to` is still frozen, so that the merge frees it. */
  readonly frees: boolean;
}

/** What a player sees when looking at a board and its orders. */
export class BoardSnapshot {
  readonly orders: readonly BaseTask[];
  /** How many of each item the orders need. */
  readonly wanted = new Map<string, number>();
  readonly free: readonly Cell[];
  readonly pairs: readonly Pair[];
  readonly emptyCells: number;
  /**
   * Whether the player is making room on the board. The player starts when fewer than 2 cells are
   * empty, and stops when `FEW_EMPTY_CELLS` are.
   */
  readonly isTidying: boolean;
  private readonly counts = new Map<string, number>();

  constructor(
    wasTidying = false,
    readonly data = mainBoard(),
  ) {
    const { gameBoard, boardType } = data;
    this.orders = TaskManager.instance.getSortAllDoingTasks(boardType);
    this.pairs = this.findPairs();
    this.free = gameBoard.boardGrids.filter((grid): grid is Cell => grid.freeItem !== null);
    this.emptyCells = gameBoard.validGridCount;
    this.isTidying = this.emptyCells < (wasTidying ? FEW_EMPTY_CELLS : 2);
    for (const { taskItems } of this.orders) {
      for (const { goodId } of taskItems) count(this.wanted, goodId);
    }
    for (const { item } of this.free) count(this.counts, item.itemId);
  }

  /**
   * Returns how many free items with this id are left over when all orders have got theirs.
   * Negative if the orders need more than there are.
   */
  spareCount(itemId: string): number {
    return (this.counts.get(itemId) ?? 0) - (this.wanted.get(itemId) ?? 0);
  }

  /**
   * Returns how many items of level 1 are still needed to make this item. Lower items of its chain
   * that are on the board count, too.
   */
  missingPieces(itemId: string): number {
    const { ownchain, lv = 1 } = ItemHelper.itemConfigForId(itemId) ?? {};
    const below = this.free.filter(
      ({ item: { itemConfig: row } }) => row.ownchain === ownchain && row.lv < lv,
    );
    return 2 ** (lv - 1) - below.reduce((sum, { item }) => sum + 2 ** (item.itemConfig.lv - 1), 0);
  }

  private findPairs(): Pair[] {
    const { boardGrids } = this.data.gameBoard;
    const seen = boardGrids.filter((grid): grid is Cell => !!grid.item && !grid.item.isInvisible);
    return [...groupBy(seen, ({ item }) => item.itemId).values()].flatMap((cells): Pair[] => {
      const grid = cells.find(({ item }) => !item.isFrozen);
      const others = cells.filter((one) => one !== grid);
      const to = others.find(({ item }) => item.state === ItemState.Sealed) ?? others[0];
      if (!grid || !to || !canMergeWith(grid.item, to.item)) return [];
      return [{ grid, to, frees: to.item.isFrozen }];
    });
  }
}

const count = (counts: Map<string, number>, id: string): void => {
  counts.set(id, (counts.get(id) ?? 0) + 1);
};
