import type { Point, Rect } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import type { BaseItem } from './base-item';
import { BoxItemState } from './item-define';
import { ItemFactory } from './item-factory';
import { AutoProduceItem, LegacyDisappearAutoProduceItem } from './item-kinds';
import { BoxProduceItem } from './produce-item';

/** One cell of a board, with the item in it. */
export class GameBoardGrid {
  item: BaseItem | null = null;
  /** Place of the cell on the board, measured from the board's lower left corner. */
  rect: Rect = { x: 0, y: 0, width: 0, height: 0 };

  /**
   * Saved record of an item that is in no table. It is invisible but keeps its cell, because the
   * tables may be wrong for a day and have the item again later.
   */
  private unknownItem: pbMsg.BoardItem | null = null;

  /** `vector` is the column and row, counted from 0 at the lower left. */
  constructor(readonly vector: Readonly<Point>) {}

  get center(): Point {
    const { x, y, width, height } = this.rect;
    return { x: x + width / 2, y: y + height / 2 };
  }

  get isEmpty(): boolean {
    return !this.item && !this.unknownItem;
  }
  /**
   * The item, if it is neither covered nor sealed. Only such an item can be used, moved or given to
   * an order.
   */
  get freeItem(): BaseItem | null {
    return this.item?.isFrozen ? null : this.item;
  }
  /** Whether the item is a box that is already open. */
  get isItemUnlockBoxProduce(): boolean {
    return this.item instanceof BoxProduceItem && this.item.unlockState === BoxItemState.Unlock;
  }
  get isItemCanAutoProduce(): boolean {
    const { freeItem: item } = this;
    const isAuto =
      item instanceof AutoProduceItem || item instanceof LegacyDisappearAutoProduceItem;
    return isAuto && item.canProduce;
  }

  serialization(): pbMsg.UserBoardGrid {
    const record = new pbMsg.UserBoardGrid();
    record.x = this.vector.x;
    record.y = this.vector.y;
    const item = this.item?.serialization() ?? this.unknownItem;
    if (item) record.item = item;
    return record;
  }

  restoreItem(record: pbMsg.BoardItem): void {
    this.item = ItemFactory.restoreItem(record);
    if (!this.item) this.unknownItem = record;
  }
}
