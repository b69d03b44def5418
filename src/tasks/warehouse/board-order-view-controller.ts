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
   * Asks whether the order may take items from the warehouse. Returns false if the player refuses
   * or the window can't open. `idsToAskAbout` returns the items that the order would take. As soon
   * as it returns none, the order has ended, and the window closes by itself.
   */
  async tryTakeItemFromWareHouse(idsToAskAbout: () => readonly string[]): Promise<boolean> {
    if (this.isViewVisible) return false;
    return (await this.ask(idsToAskAbout)) ?? false;
  }
}
