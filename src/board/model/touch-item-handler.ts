import type { BaseItem } from './base-item';
import type { GameBoardGrid } from './game-board-grid';
import { TouchResult } from './item-define';
import { CustomBoxItem, ResourceItem } from './item-kinds';
import { boardHooks } from './ports';
import { isCardBox } from './use-items';

/** The first tap on an item chooses it, the next one uses it. */
export class TouchItemHandler {
  /**
   * The chosen item, on a cell or in a bubble. It is the item that was chosen, not its cell: whatever
   * takes its place has to be chosen first.
   */
  selected: BaseItem | null = null;

  predictTouchResult(grid: GameBoardGrid | null | undefined): TouchResult {
    const item = grid?.item;
    if (!item || item.isInvisible) return TouchResult.None;
    // One that is sealed can be looked at, but not used.
    if (item !== this.selected || item.isFrozen) return TouchResult.Select;
    if (item instanceof CustomBoxItem) return TouchResult.OpenChoose;
    if (isCardBox(item)) return TouchResult.CardBox;
    return needAskUse(item) ? TouchResult.ConfirmUse : TouchResult.Born;
  }
}

/** An order may want what the tap would use up. */
function needAskUse(item: BaseItem): boolean {
  return item instanceof ResourceItem && item.taskNeed && boardHooks.asksBeforeUse.some(item);
}
