import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import type { BoardOrderView } from './board-order-view';

/** Asks the player before an order takes items out of the warehouse. */
@registered('BoardOrderViewController')
export class BoardOrderViewController extends BaseViewController<BoardOrderView> {
  private resolve: ((isAllowed: boolean) => void) | null = null;
  private isAllowed = false;

  /**
   * Settles when the window is gone, or could not come; only the player's yes gives true. `itemIds`
   * gives none any more when the order has gone by itself: then the question goes too.
   */
  tryTakeItemFromWareHouse(itemIds: () => readonly string[]): Promise<boolean> {
    if (this.resolve) return Promise.resolve(false);
    this.isAllowed = false;
    return new Promise((resolve) => {
      this.resolve = resolve;
      this.showView(itemIds, (_, ok) => {
        if (!ok) this.settle();
      });
    });
  }

  confirm(): void {
    if (!this.isViewVisible) return;
    this.isAllowed = true;
    this.hideView();
  }

  override viewDidDisappear(): void {
    this.settle();
  }

  /** For the view too: it may be destroyed without being hidden. */
  settle(): void {
    this.resolve?.(this.isAllowed);
    this.resolve = null;
  }
}
