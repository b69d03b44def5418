/*
 * Turns an item id or a saved record into an item object whose class is chosen by the column
 * `isCreator` of the item's table row. Both ways first build a bare item from that row; a new item
 * then gets its beginning state, a restored one its saved fields. Either way gives null when the
 * row or the class is not found.
 */
import type { pbMsg } from '../../protocol/messages';
import type { BaseItem } from './base-item';
import { type ItemInitialState, ItemType } from './item-define';
import { ItemHelper, type ItemRow } from './item-helper';
import {
  AutoProduceItem,
  CollectItem,
  CustomBoxItem,
  LegacyDisappearAutoProduceItem,
  LegacyDisappearProduceItem,
  MachineItem,
  MainCardBoxProduceItem,
  MatchCardBoxProduceItem,
  MergeItem,
  PropItem,
  ResourceItem,
  TapProduceItem,
  ToolItem,
} from './item-kinds';
import { BoxProduceItem, DisappearProduceItem } from './produce-item';

/**
 * `Activity` has no entry, so looking it up gives undefined and no item is created.
 */
const classes: Readonly<Partial<Record<ItemType, new (row: ItemRow) => BaseItem>>> = {
  [ItemType.Merge]: MergeItem,
  [ItemType.TapProduce]: TapProduceItem,
  [ItemType.AutoProduce]: AutoProduceItem,
  [ItemType.DisappearProduce]: DisappearProduceItem,
  [ItemType.Resource]: ResourceItem,
  [ItemType.BoxProduce]: BoxProduceItem,
  [ItemType.Prop]: PropItem,
  [ItemType.LegacyDisappearProduce]: LegacyDisappearProduceItem,
  [ItemType.CustomBox]: CustomBoxItem,
  [ItemType.MainCardBox]: MainCardBoxProduceItem,
  [ItemType.MatchCardBox]: MatchCardBoxProduceItem,
  [ItemType.Tool]: ToolItem,
  [ItemType.Machine]: MachineItem,
  [ItemType.Collect]: CollectItem,
  [ItemType.LegacyDisappearAutoProduce]: LegacyDisappearAutoProduceItem,
};

export class ItemFactory {
  /**
   * Creates a new item. Its table row says how it begins, unless `initialState` is given. Returns
   * null if no table has the item, or if items of its kind can't be on a board.
   */
  static createItem(itemId: string, initialState?: ItemInitialState): BaseItem | null {
    const item = createEmptyItem(itemId);
    // `??` keeps an `initialState` of `Normal`, whose value is 0; `||` would replace it with the
    // row's `mergeState`.
    item?.applyInitialState(initialState ?? item.itemConfig.mergeState);
    return item;
  }

  static restoreItem(record: pbMsg.BoardItem): BaseItem | null {
    const item = createEmptyItem(record.id);
    item?.deserialization(record);
    return item;
  }
}

function createEmptyItem(itemId: string): BaseItem | null {
  const row = ItemHelper.itemConfigForId(itemId);
  // An unknown id leaves `row` undefined and `&&` passes that on, so the single test of `type`
  // covers a missing row and a missing class.
  const type = row && classes[row.isCreator as ItemType];
  return type ? new type(row) : null;
}
