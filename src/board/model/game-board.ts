import { distance, type Point, type Size } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import type { BaseItem } from './base-item';
import { BoardGridMargin, BoardGridPadding } from './game-board-define';
import { GameBoardGrid } from './game-board-grid';
import type { ItemState } from './item-define';
import { ItemFactory } from './item-factory';
import { BoxProduceItem } from './produce-item';

/** An item of a board's start layout. */
export interface LayoutRow {
  /** Column and row of the cell, counted from 0 at the lower left. */
  readonly grid: readonly number[];
  readonly item: string | number;
  readonly type: ItemState;
}

/** Width of a board until a screen sets the real one. */
const DESIGN_WIDTH = 730;

const MIN_SPARE_CELLS = 4;

/** The cells of a board, row by row from the lower left corner. */
export class GameBoard {
  readonly boardGrids: readonly GameBoardGrid[];

  constructor(readonly size: Readonly<Size>) {
    this.boardGrids = Array.from(
      { length: size.width * size.height },
      (_, index) => new GameBoardGrid(this.transformIndexToVector(index)),
    );
    this.initBoardSize(DESIGN_WIDTH);
  }

  // ---- cells ----

  gridAt({ x, y }: Readonly<Point>): GameBoardGrid | undefined {
    const { width, height } = this.size;
    const isInside = x >= 0 && x < width && y >= 0 && y < height;
    return isInside ? this.boardGrids[x + y * width] : undefined;
  }

  transformIndexToVector(index: number): Point {
    return { x: index % this.size.width, y: Math.floor(index / this.size.width) };
  }

  neighbours({ vector: { x, y } }: GameBoardGrid): GameBoardGrid[] {
    return [
      this.gridAt({ x: x + 1, y }),
      this.gridAt({ x: x - 1, y }),
      this.gridAt({ x, y: y + 1 }),
      this.gridAt({ x, y: y - 1 }),
    ].filter((grid) => grid !== undefined);
  }

  /**
   * Returns the free cell closest to a point, ignoring the cells in `others`. If several are
   * equally close, returns the first of them.
   */
  nearestEmptyGrid(
    to: Readonly<Point>,
    others: readonly (GameBoardGrid | undefined)[] = [],
  ): GameBoardGrid | null {
    let nearest: GameBoardGrid | null = null;
    let shortest = Infinity;
    for (const grid of this.boardGrids) {
      if (!grid.isEmpty || others.includes(grid)) continue;
      const length = distance(grid.center, to);
      // Rounding makes equal distances differ in their last digits.
      if (length > shortest - 0.01) continue;
      nearest = grid;
      shortest = length;
    }
    return nearest;
  }

  // ---- items on the board ----

  /** Number of free cells. */
  get validGridCount(): number {
    return this.boardGrids.reduce((count, { isEmpty }) => count + Number(isEmpty), 0);
  }
  get isFull(): boolean {
    return !this.boardGrids.some(({ isEmpty }) => isEmpty);
  }
  /**
   * Whether items may appear that the player didn't ask for. The last free cells are left to the
   * player.
   */
  get hasRoomToSpare(): boolean {
    return this.validGridCount >= MIN_SPARE_CELLS;
  }
  /** All items that are neither covered nor sealed. */
  get freeItems(): BaseItem[] {
    return this.boardGrids.map(({ freeItem }) => freeItem).filter((item) => item !== null);
  }

  gridOf(item: BaseItem): GameBoardGrid | null {
    return this.boardGrids.find((grid) => grid.item === item) ?? null;
  }

  /** Whether an item with this id is on the board and neither covered nor sealed. */
  hasItemIdInBoard(itemId: string): boolean {
    return this.boardGrids.some(({ freeItem }) => freeItem?.itemId === itemId);
  }

  /** Whether at least two items with this id are on the board and neither covered nor sealed. */
  hasMutipleItemInBoard(itemId: string): boolean {
    return this.freeItems.filter((item) => item.itemId === itemId).length > 1;
  }

  tryGetBoxBeingUnlock(): GameBoardGrid | undefined {
    return this.boardGrids.find(({ item }) => item instanceof BoxProduceItem && item.isUnlocking);
  }

  /** Resets the number of today's refills of each producer. */
  resetProduceRecoverTimes(midnight: number): void {
    for (const { item } of this.boardGrids) item?.resetRefillCount(midnight);
  }

  // ---- positions on the screen ----

  /** Fits the cells into a board of this width, and returns the size of the whole board. */
  initBoardSize(boardWidth: number): Size {
    const { width, height } = this.size;
    const frame = 2 * BoardGridPadding - BoardGridMargin;
    const step = (boardWidth - frame) / width;
    const side = step - BoardGridMargin;
    for (const grid of this.boardGrids) {
      grid.rect = {
        x: BoardGridPadding + grid.vector.x * step,
        y: BoardGridPadding + grid.vector.y * step,
        width: side,
        height: side,
      };
    }
    return { width: boardWidth, height: height * step + frame };
  }

  /**
   * Returns the cell at a point of the board. The lines between the cells count as parts of the
   * cells.
   */
  touchTest({ x, y }: Readonly<Point>): GameBoardGrid | undefined {
    const edge = BoardGridPadding - BoardGridMargin / 2;
    const step = (this.boardGrids[0]?.rect.width ?? 0) + BoardGridMargin;
    return this.gridAt({ x: Math.floor((x - edge) / step), y: Math.floor((y - edge) / step) });
  }

  // ---- loading and saving ----

  initBoardFromConfig(rows: readonly LayoutRow[]): void {
    for (const row of rows) {
      const [x = 0, y = 0] = row.grid;
      const grid = this.gridAt({ x, y });
      const item = ItemFactory.createItem(String(row.item));
      if (!grid || !item) continue;
      item.isInit = true;
      item.state = row.type;
      grid.item = item;
    }
  }

  initBoardFromCache(records: readonly pbMsg.UserBoardGrid[]): void {
    for (const record of records) {
      if (!record.item) continue;
      // An item whose saved cell doesn't exist or is taken goes to the first free cell, so that it
      // isn't lost.
      const places = [this.gridAt(record), ...this.boardGrids];
      places.find((grid) => grid?.isEmpty)?.restoreItem(record.item);
    }
  }

  serialization(): pbMsg.UserBoardGrid[] {
    return this.boardGrids.map((grid) => grid.serialization());
  }
}
