import { ItemType } from '../board/model/item-define';
import { ItemHelper } from '../board/model/item-helper';

/**
 * Producers that never run out. Others, such as boxes, may be used up before the player has made
 * the item.
 */
const lasting: ReadonlySet<ItemType> = new Set([ItemType.TapProduce, ItemType.AutoProduce]);

export interface Makeable {
  ownsOrCanProduce(itemId: string): boolean;
}

/** Knows what the player can make from the items that they own. Orders ask only for such items. */
export class MakeableItems implements Makeable {
  /**
   * The lowest level of each chain that the player's producers make. The player can make all higher
   * levels by merging.
   */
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

  ownsOrCanProduce(itemId: string): boolean {
    const row = ItemHelper.itemConfigForId(itemId);
    if (!row) return false;
    const lowest = this.levels.get(row.ownchain);
    return this.owned.has(itemId) || (lowest !== undefined && lowest <= row.lv);
  }
}
