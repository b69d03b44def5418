import { distance, type Point, type Size } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import type { BaseItem } from './base-item';
import { BoardGridMargin, BoardGridPadding } from './game-board-define';
import { GameBoardGrid } from './game-board-grid';
import type { ItemState } from './item-define';
import { ItemFactory } from './item-factory';
import { BoxProduceItem } from './produce-item';

/** An item that lies on a board from the start. */
export interface LayoutRow {
  /** Column and row. */
  readonly grid: readonly number[];
  readonly item: string | number;
  readonly type: ItemState;
}

/** The width of a board until a screen gives it its own. */
const DESIGN_WIDTH = 730;

const MIN_SPARE_CELLS = 4;

/** The cells of a board, row by row from the lower left. */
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

  /** The free cell closest to a point, but none of `others`; of several the first. */
  nearestEmptyGrid(
    to: Readonly<Point>,
    others: readonly (GameBoardGrid | undefined)[] = [],
  ): GameBoardGrid | null {
    let nearest: GameBoardGrid | null = null;
    let shortest = Infinity;
    for (const grid of this.boardGrids) {
      if (!grid.isEmpty || others.includes(grid)) continue;
      const length = distance(grid.center, to);
      // Cells at the same distance differ in the last digits.
      if (length > shortest - 0.01) continue;
      nearest = grid;
      shortest = length;
    }
    return nearest;
  }

  // ---- what lies on it ----

  get validGridCount(): number {
    return this.boardGrids.reduce((count, { isEmpty }) => count + Number(isEmpty), 0);
  }
  get isFull(): boolean {
    return !this.boardGrids.some(({ isEmpty }) => isEmpty);
  }
  /** For items that come unasked: the last free cells are the player's. */
  get hasRoomToSpare(): boolean {
    return this.validGridCount >= MIN_SPARE_CELLS;
  }
  /** Those that are neither covered nor sealed. */
  get freeItems(): BaseItem[] {
    return this.boardGrids.map(({ freeItem }) => freeItem).filter((item) => item !== null);
  }

  gridOf(item: BaseItem): GameBoardGrid | null {
    return this.boardGrids.find((grid) => grid.item === item) ?? null;
  }

  hasItemIdInBoard(itemId: string): boolean {
    return this.boardGrids.some(({ freeItem }) => freeItem?.itemId === itemId);
  }

  hasMutipleItemInBoard(itemId: string): boolean {
    return this.freeItems.filter((item) => item.itemId === itemId).length > 1;
  }

  tryGetBoxBeingUnlock(): GameBoardGrid | undefined {
    return this.boardGrids.find(({ item }) => item instanceof BoxProduceItem && item.isUnlocking);
  }

  resetProduceRecoverTimes(midnight: number): void {
    for (const { item } of this.boardGrids) item?.resetRecoverTimes(midnight);
  }

  // ---- place on the screen ----

  /** Places the cells on a board of this width and returns how large the board is then. */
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

  /** The cell at a point of the board; the lines between the cells belong to them. */
  touchTest({ x, y }: Readonly<Point>): GameBoardGrid | undefined {
    const edge = BoardGridPadding - BoardGridMargin / 2;
    const step = (this.boardGrids[0]?.rect.width ?? 0) + BoardGridMargin;
    return this.gridAt({ x: Math.floor((x - edge) / step), y: Math.floor((y - edge) / step) });
  }

  // ---- the start and the record ----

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
      // A record that names a cell wrongly must not cost the item.
      const places = [this.gridAt(record), ...this.boardGrids];
      places.find((grid) => grid?.isEmpty)?.restoreItem(record.item);
    }
  }

  serialization(): pbMsg.UserBoardGrid[] {
    return this.boardGrids.map((grid) => grid.serialization());
  }
}
