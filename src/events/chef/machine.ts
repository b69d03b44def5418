import { announceChangeAndDiscoveries } from '../../board/model/board-change';
import type { BoardData } from '../../board/model/board-data';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { GridChangeSource, type MachineType } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import { ItemHelper } from '../../board/model/item-helper';
import { MachineItem } from '../../board/model/item-kinds';
import {
  type PutResult,
  putItemInBoardManually,
  removeItemAndNotify,
} from '../../board/model/move-items';
import { player } from '../../board/model/ports';
import { tunables } from '../../config/tunables';
import { groupBy } from '../../core/collections';
import { boundsOf, type Point, type Rect } from '../../engine';
import { ResourceType, UseType } from '../../player/resource-type';
import { ChefMachineData } from './chef-machine-data';

/** Why a machine refuses an item: the language key of the tip that says so. */
export type Refusal = 'UI_cooking' | 'UI_cannot_cook' | 'UI_cannot_use_machine';

export interface ServedDish extends PutResult {
  /** Whether the player has made this dish for the first time. */
  readonly isNew: boolean;
}

/**
 * A machine on its board. Each action first checks whether it is possible. Then it changes the
 * machine and the board together, so that no item is lost or doubled.
 */
export class Machine {
  readonly data: ChefMachineData;
  /** The rectangle around the machine's cells, in the board's coordinates. */
  readonly rect: Rect;

  constructor(
    private readonly board: BoardData,
    readonly type: MachineType,
    readonly grids: readonly GameBoardGrid[],
  ) {
    this.data = board.getMachineData(type) as ChefMachineData;
    this.rect = boundsOf(grids.map(({ rect }) => rect));
  }

  get center(): Point {
    const { x, y, width, height } = this.rect;
    return { x: x + width / 2, y: y + height / 2 };
  }

  /** Diamonds that it costs to finish the dish now. */
  get speedUpPrice(): number {
    return Math.ceil(this.data.curWorkCdTime / (tunables.minutesSkippedPerDiamond * 60));
  }

  refusalReason(itemId: string): Refusal | null {
    const { data } = this;
    if (!data.isFree()) return 'UI_cooking';
    if (!ChefMachineData.isRawMaterial(itemId)) return 'UI_cannot_cook';
    return data.canItemPutIn(itemId) ? null : 'UI_cannot_use_machine';
  }

  /** Moves the cell's item into the machine. Returns false if the machine refuses it. */
  putItemIn(grid: GameBoardGrid): boolean {
    const item = grid.freeItem;
    if (!item || this.refusalReason(item.itemId)) return false;
    removeItemAndNotify(grid, GridChangeSource.TOOL_DROP);
    // A fresh copy goes into the machine: event points on the item were paid when it left its cell,
    // and must not come back with it.
    this.data.putItem(ItemFactory.createItem(item.itemId) ?? item);
    this.saveAndNotify();
    return true;
  }

  /** Moves the waiting ingredient back to the board. On a full board it stays in the machine. */
  returnIngredient(): PutResult | null {
    const { data } = this;
    const item = data.isFree() ? data.firstItem : undefined;
    const putGrid = item && putItemInBoardManually(this.board, item, this.center);
    if (!putGrid) return null;
    data.takeItem(item.itemId);
    this.saveAndNotify();
    return { item, putGrid };
  }

  /** Moves the finished dish to the board. On a full board it stays in the machine. */
  takeTargetItem(): ServedDish | null {
    const { data } = this;
    const item = data.isWorkDone() ? ItemFactory.createItem(data.targetItem) : null;
    if (!item) return null;
    const isNew = ItemHelper.isItemOnMenu(item.itemId) && !player.hasDiscovered(item.itemId);
    const putGrid = putItemInBoardManually(this.board, item, this.center);
    if (!putGrid) return null;
    data.takeTargetItem();
    this.saveAndNotify();
    return { item, putGrid, isNew };
  }

  /**
   * Finishes the dish for diamonds. The price is computed again here, and can only have fallen
   * since the player saw it. Returns whether it was paid.
   */
  payAndFinishDish(): boolean {
    if (!this.data.isWorking()) return false;
    if (!player.payOrExplain(ResourceType.Diamond, this.speedUpPrice, UseType.Quicken))
      return false;
    this.data.speedUp();
    this.saveAndNotify();
    return true;
  }

  private saveAndNotify(): void {
    player.save();
    announceChangeAndDiscoveries(this.board);
  }
}

/**
 * Returns the machines of a board. All cells with items of the same machine type form one machine.
 */
export function machinesOn(board: BoardData): Machine[] {
  const byType = groupBy(board.gameBoard.boardGrids, ({ item }) =>
    item instanceof MachineItem ? item.machineType : null,
  );
  return [...byType].flatMap(([type, grids]) => (type ? new Machine(board, type, grids) : []));
}
