import type { GameBoardGrid } from './game-board-grid';
import { TouchResult } from './item-define';
import { CustomBoxItem, ResourceItem } from './item-kinds';
import { boardHooks } from './ports';
import { isCardBox } from './use-items';

/** The first tap on an item chooses it, the next one uses it. */
export class TouchItemHandler {
  private selected: GameBoardGrid | null = null;

  get currentSelectedBoardGrid(): GameBoardGrid | null {
    return this.selected;
  }

  predictTouchResult(grid: GameBoardGrid | null | undefined): TouchResult {
    if (!grid?.item || grid.item.isInvisible) return TouchResult.None;
    // One that is sealed can be looked at, but not used.
    if (grid !== this.selected || grid.item.isFrozen) return TouchResult.Select;
    if (grid.item instanceof CustomBoxItem) return TouchResult.OpenChoose;
    if (isCardBox(grid.item)) return TouchResult.CardBox;
    return needAskUse(grid) ? TouchResult.ConfirmUse : TouchResult.Born;
  }

  selectBoardGrid(grid: GameBoardGrid): void {
    this.selected = grid;
  }

  resetSelectBoardGrid(): void {
    this.selected = null;
  }
}

/** An order may want what the tap would use up. */
function needAskUse({ item }: GameBoardGrid): boolean {
  return item instanceof ResourceItem && item.taskNeed && boardHooks.asksBeforeUse.some(item);
}
