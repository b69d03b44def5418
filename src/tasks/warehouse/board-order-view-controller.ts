import { registered } from '../../engine';
import { AnswerViewController } from '../../ui';
import type { BoardOrderView } from './board-order-view';

/** Asks the player before an order takes items out of the warehouse. */
@registered('BoardOrderViewController')
export class BoardOrderViewController extends AnswerViewController<BoardOrderView, true> {
  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  /**
   * Asks the player, and resolves with the answer when the window is closed. If the window can't
   * open, that is false. `itemIds` returns the items that the order would take. As soon as it
   * returns none, the order has ended, and the window closes by itself.
   */
  async tryTakeItemFromWareHouse(itemIds: () => readonly string[]): Promise<boolean> {
    if (this.isViewVisible) return false;
    return (await this.ask(itemIds)) ?? false;
  }
}
