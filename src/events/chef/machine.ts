import { boardChanged } from '../../board/model/board-change';
import type { BoardData } from '../../board/model/board-data';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { GridChangeSource, type MachineType } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import { ItemHelper } from '../../board/model/item-helper';
import { MachineItem } from '../../board/model/item-kinds';
import { type PutResult, putItemInBoardManually, takeItem } from '../../board/model/move-items';
import { player } from '../../board/model/ports';
import { tunables } from '../../config/tunables';
import { groupBy } from '../../core/collections';
import { boundsOf, type Point, type Rect } from '../../engine';
import { ResourceType, UseType } from '../../player/resource-type';
import type { ChefMachineData } from './chef-machine-data';

/** Why a machine doesn't take an item: the key of the tip that says so. */
export type Refusal = 'UI_cooking' | 'UI_cannot_cook' | 'UI_cannot_use_machine';

export interface ServedDish extends PutResult {
  /** The player has never made this dish before. */
  readonly isNew: boolean;
}

/** A machine where it stands on its board. Each move checks first, then changes both in one step. */
export class Machine {
  readonly data: ChefMachineData;
  /** Round its cells, in the board's space. */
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

  /** In diamonds. */
  get speedUpPrice(): number {
    return Math.ceil(this.data.curWorkCdTime / (tunables.restMinutesForDiamond * 60));
  }

  refusalReason(itemId: string): Refusal | null {
    const { data } = this;
    if (!data.isFree()) return 'UI_cooking';
    if (!data.isRawMaterial(itemId)) return 'UI_cannot_cook';
    return data.canItemPutIn(itemId) ? null : 'UI_cannot_use_machine';
  }

  /** Returns whether the cell's item went in. */
  putItemIn(grid: GameBoardGrid): boolean {
    const item = grid.freeItem;
    if (!item || this.refusalReason(item.itemId)) return false;
    takeItem(grid, GridChangeSource.TOOL_DROP);
    // Whatever sat on it was credited as it left its cell, and must not come back with it.
    this.data.putItem(ItemFactory.createItem(item.itemId) ?? item);
    this.saveAndNotify();
    return true;
  }

  /** Brings the ingredient that waits back to the board. On a full board it stays. */
  takeFreeItem(): PutResult | null {
    const { data } = this;
    const item = data.isFree() ? data.firstItem : undefined;
    const putGrid = item && putItemInBoardManually(this.board, item, this.center);
    if (!putGrid) return null;
    data.takeItem(item.itemId);
    this.saveAndNotify();
    return { item, putGrid };
  }

  /** Brings the dish that is ready to the board. On a full board it stays. */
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

  /** Takes the price of this moment, which can only have fallen. Returns whether it was paid. */
  speedUp(): boolean {
    if (!this.data.isWorking()) return false;
    if (!player.pay(ResourceType.Diamond, this.speedUpPrice, UseType.Quicken)) return false;
    this.data.speedUp();
    this.saveAndNotify();
    return true;
  }

  private saveAndNotify(): void {
    player.save();
    boardChanged(this.board);
  }
}

/** All cells with items of one machine type make one machine. */
export function machinesOn(board: BoardData): Machine[] {
  const byType = groupBy(board.gameBoard.boardGrids, ({ item }) =>
    item instanceof MachineItem ? item.machineType : null,
  );
  return [...byType].flatMap(([type, grids]) => (type ? new Machine(board, type, grids) : []));
}
