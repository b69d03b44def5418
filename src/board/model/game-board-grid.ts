import type { Point, Rect } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import type { BaseItem } from './base-item';
import { BoxItemState } from './item-define';
import { ItemFactory } from './item-factory';
import { AutoProduceItem, LegacyDisappearAutoProduceItem } from './item-kinds';
import { BoxProduceItem } from './produce-item';

/** A cell of a board. */
export class GameBoardGrid {
  item: BaseItem | null = null;
  /** In the board's own units, like the point in its middle. */
  rect: Rect = { x: 0, y: 0, width: 0, height: 0 };

  /**
   * An item that no table has, as it was saved. Nobody sees it, but it keeps its place, for tables
   * can be wrong for a day.
   */
  private unknownItem: pbMsg.BoardItem | null = null;

  /** Column and row, from 0; row 0 is the lowest. */
  constructor(readonly vector: Readonly<Point>) {}

  get center(): Point {
    const { x, y, width, height } = this.rect;
    return { x: x + width / 2, y: y + height / 2 };
  }

  get isEmpty(): boolean {
    return !this.item && !this.unknownItem;
  }
  /** What stands here can be used, moved and asked for. */
  get freeItem(): BaseItem | null {
    return this.item?.isFrozen ? null : this.item;
  }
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
