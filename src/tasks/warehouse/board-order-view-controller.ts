import { registered } from '../../engine';
import { AnswerViewController } from '../../ui';
import type { BoardOrderView } from './board-order-view';

/** Asks the player before an order takes items out of the warehouse. */
@registered('BoardOrderViewController')
export class BoardOrderViewController extends AnswerViewController<BoardOrderView, true> {
  protected override onGameStart(): void {
    this.loadAfterStart();
  }

  /**
   * Settles when the window is gone, or could not come. `itemIds` gives none any more when the order has
   * gone by itself: then the question goes too.
   */
  async tryTakeItemFromWareHouse(itemIds: () => readonly string[]): Promise<boolean> {
    if (this.isViewVisible) return false;
    return (await this.ask(itemIds)) ?? false;
  }
}
