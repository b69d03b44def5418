import type { BaseItem } from './base-item';
import type { GameBoardGrid } from './game-board-grid';
import { TouchResult } from './item-define';
import { CustomBoxItem, ResourceItem } from './item-kinds';
import { boardHooks } from './ports';
import { isCardBox } from './use-items';

/** The first tap on an item chooses it, the next one uses it. */
export class TouchItemHandler {
  /**
   * The chosen item, in a cell or in a bubble. The item is stored instead of its cell, because
   * another item that takes the cell has to be chosen before it can be used.
   */
  selected: BaseItem | null = null;

  predictTouchResult(grid: GameBoardGrid | null | undefined): TouchResult {
    const item = grid?.item;
    if (!item || item.isInvisible) return TouchResult.None;
    // A sealed item can be chosen, but not used.
    if (item !== this.selected || item.isFrozen) return TouchResult.Select;
    if (item instanceof CustomBoxItem) return TouchResult.OpenChoose;
    if (isCardBox(item)) return TouchResult.CardBox;
    return needAskUse(item) ? TouchResult.ConfirmUse : TouchResult.Born;
  }
}

/** Whether to ask before a tap uses up the item, because an order may need it. */
function needAskUse(item: BaseItem): boolean {
  return item instanceof ResourceItem && item.taskNeed && boardHooks.asksBeforeUse.some(item);
}
