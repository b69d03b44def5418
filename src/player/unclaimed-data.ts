import {
  ChefMergeItemModel,
  MergeItemModel,
  MidAtumMergeItemModel,
  SummerItemModel,
} from '../config/models';
import { pbMsg } from '../protocol/messages';

const itemTables = [MergeItemModel, SummerItemModel, ChefMergeItemModel, MidAtumMergeItemModel];

/** Items that wait for a free cell of their board, in the order in which their kinds arrived. */
export class UnclaimedData {
  /** One entry for each kind of item that is waiting. */
  datas: pbMsg.UnclaimedData[] = [];

  /** How many items are waiting, of all kinds together. */
  get count(): number {
    return this.datas.reduce((sum, { count }) => sum + count, 0);
  }
  get firstItemId(): string | undefined {
    return this.datas[0]?.itemId;
  }

  countOf(itemId: string): number {
    return this.find(itemId)?.count ?? 0;
  }

  addItem(itemId: string, count = 1): void {
    this.setItemData(itemId, this.countOf(itemId) + count);
  }

  takeItemWithId(itemId: string): boolean {
    const count = this.countOf(itemId);
    if (count > 0) this.setItemData(itemId, count - 1);
    return count > 0;
  }

  setItemData(itemId: string, count: number): void {
    const entry = this.find(itemId);
    if (count <= 0) this.datas = this.datas.filter((one) => one !== entry);
    else if (entry) entry.count = count;
    else if (itemId) this.datas.push(pbMsg.UnclaimedData.create({ itemId, count }));
  }

  /**
   * Turns all waiting items of one kind into another kind, which takes their place in the order.
   */
  replaceItem(itemId: string, newItemId: string): void {
    const entry = this.find(itemId);
    if (!entry || itemId === newItemId) return;
    const others = this.countOf(newItemId);
    this.setItemData(newItemId, 0);
    entry.itemId = newItemId;
    entry.count += others;
  }

  /** Returns the item ids of all waiting items that belong to these chains. */
  hadLineItems(lineIds: readonly string[]): string[] {
    return this.datas.map(({ itemId }) => itemId).filter((id) => lineIds.includes(lineOf(id)));
  }

  clearLineItems(lineIds: readonly string[]): void {
    for (const itemId of this.hadLineItems(lineIds)) this.setItemData(itemId, 0);
  }

  clearAllDatas(): void {
    this.datas = [];
  }

  initUnclaimedData(
    itemIds: readonly string[] = [],
    saved: readonly pbMsg.UnclaimedData[] = [],
  ): void {
    this.clearAllDatas();
    for (const { itemId, count } of saved) this.addItem(itemId, count);
    for (const itemId of itemIds) this.addItem(itemId);
  }

  private find(itemId: string): pbMsg.UnclaimedData | undefined {
    return this.datas.find((entry) => entry.itemId === itemId);
  }
}

function lineOf(itemId: string): string {
  for (const table of itemTables) {
    const row = table.getModelById(itemId);
    if (row) return row.ownchain;
  }
  return '';
}
