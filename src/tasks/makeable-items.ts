import { ItemType } from '../board/model/item-define';
import { ItemHelper } from '../board/model/item-helper';

/** Producers that never run out; boxes and the like can't be relied on. */
const lasting: ReadonlySet<ItemType> = new Set([ItemType.TapProduce, ItemType.AutoProduce]);

export interface Makeable {
  canMake(itemId: string): boolean;
}

/** What can be made with the items that the player has. No order asks for anything else. */
export class MakeableItems implements Makeable {
  /** The lowest level that is produced of each chain. */
  private readonly levels = new Map<string, number>();

  constructor(private readonly owned: ReadonlySet<string>) {
    for (const itemId of owned) {
      const row = ItemHelper.itemConfigForId(itemId);
      if (!row || !lasting.has(row.isCreator)) continue;
      for (const { id } of ItemHelper.produceEntries(row)) {
        const product = ItemHelper.itemConfigForId(id);
        if (!product) continue;
        const { ownchain, lv } = product;
        this.levels.set(ownchain, Math.min(lv, this.levels.get(ownchain) ?? lv));
      }
    }
  }

  canMake(itemId: string): boolean {
    const row = ItemHelper.itemConfigForId(itemId);
    if (!row) return false;
    const lowest = this.levels.get(row.ownchain);
    return this.owned.has(itemId) || (lowest !== undefined && lowest <= row.lv);
  }
}
