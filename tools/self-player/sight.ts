/*
 * Takes stock of the main board and its running orders, so that a player can pick the next move.
 * The constructor collects the free things and counts, by item id, how many lie there and how many
 * the orders want; `spare` and `missing` answer from that snapshot. `pairs` and the warehouse part
 * of `has` read the live game instead. Once a move changes the board, the snapshot is out of date
 * and a new `Sight` is needed.
 */
import type { BaseItem } from '../../src/board/model/base-item';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemState } from '../../src/board/model/item-define';
import { ItemHelper } from '../../src/board/model/item-helper';
import { canMergeWith } from '../../src/board/model/merge-items';
import { wareHouse } from '../../src/board/view/screens/warehouse/ware-house';
import { groupBy } from '../../src/core/collections';
import type { BaseTask } from '../../src/tasks/base-task';
import { TaskManager } from '../../src/tasks/task-manager';

export interface Place extends GameBoardGrid {
  readonly item: BaseItem;
}

/** Two equal things of which one can be dragged to the other. */
export interface Pair {
  readonly grid: Place;
  readonly to: Place;
  /** It frees what lies there. */
  readonly frees: boolean;
}

/** What a player takes in at one look on the board and the stalls above it. */
export class Sight {
  readonly board = BoardController.boardDatas.get(BoardType.MAIN) as BoardData;
  readonly orders: readonly BaseTask[] = TaskManager.instance.getSortAllDoingTasks(BoardType.MAIN);
  /** How many of each thing the neighbours want. */
  readonly wanted = new Map<string, number>();
  readonly free: readonly Place[];
  readonly room: number;
  private readonly counts = new Map<string, number>();

  constructor() {
    const { gameBoard } = this.board;
    this.free = gameBoard.boardGrids.filter((grid): grid is Place => grid.freeItem !== null);
    this.room = gameBoard.validGridCount;
    for (const { taskItems } of this.orders) {
      for (const { goodId } of taskItems) count(this.wanted, goodId);
    }
    for (const { item } of this.free) count(this.counts, item.itemId);
  }

  /** Free ones that nobody waits for. */
  spare(itemId: string): number {
    // Below zero when the orders want more than lies free: one free and two wanted give -1.
    return (this.counts.get(itemId) ?? 0) - (this.wanted.get(itemId) ?? 0);
  }

  has(itemId: string): boolean {
    // Things on the board that aren't free don't count, but stored ones do.
    return (
      this.counts.has(itemId) || wareHouse.slots.some(({ itemData }) => itemData?.id === itemId)
    );
  }

  pairs(): Pair[] {
    const { boardGrids } = this.board.gameBoard;
    const seen = boardGrids.filter((grid): grid is Place => !!grid.item && !grid.item.isInvisible);
    return [...groupBy(seen, ({ item }) => item.itemId).values()].flatMap((places): Pair[] => {
      // Each item id yields at most one pair, even if four equal things lie there. The dragged one
      // must not be frozen; its target may be.
      const grid = places.find(({ item }) => !item.isFrozen);
      const others = places.filter((one) => one !== grid);
      const to = others.find(({ item }) => item.state === ItemState.Sealed) ?? others[0];
      if (!grid || !to || !canMergeWith(grid.item, to.item)) return [];
      return [{ grid, to, frees: to.item.isFrozen }];
    });
  }

  /** Pieces of the lowest level that are still missing for a wanted thing. */
  missing(itemId: string): number {
    const { ownchain, lv = 1 } = ItemHelper.itemConfigForId(itemId) ?? {};
    const below = this.free.filter(
      ({ item: { itemConfig: row } }) => row.ownchain === ownchain && row.lv < lv,
    );
    // A thing of level n counts as 2 ** (n - 1) pieces, since two of one level make one of the
    // next. A wanted level 4 needs 8; a free level 3 and a free level 1 leave 8 - 4 - 1 = 3. The
    // result is negative if the free ones are worth more.
    return 2 ** (lv - 1) - below.reduce((sum, { item }) => sum + 2 ** (item.itemConfig.lv - 1), 0);
  }
}

const count = (counts: Map<string, number>, id: string): void => {
  counts.set(id, (counts.get(id) ?? 0) + 1);
};
