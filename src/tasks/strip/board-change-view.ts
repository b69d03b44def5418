import { BoardType } from '../../board/model/game-board-define';
import { SDKManager } from '../../platform/sdk-manager';
import { PLButton } from '../../ui';
import { eventBoards } from '../ports';
import { StripView } from './strip-view';

/**
 * The button that leads from the main board to the board of a live event. It is shown while such a
 * board is open.
 */
export class BoardChangeView extends StripView {
  override readonly reservedRow = 'upper';
  private readonly buttons = this.needs({ cup: PLButton, chef: PLButton });

  protected override onInit(): void {
    this.buttons.cup.onTouchEnd = () => {
      SDKManager.Analytics.trackEvent('mainboard_shift_click').flush();
      eventBoards.cup.enter();
    };
    this.buttons.chef.onTouchEnd = () => eventBoards.chef.enter();
  }

  override canShow(): boolean {
    const { cup, chef } = eventBoards;
    return this.boardType === BoardType.MAIN && (cup.isOpen() || chef.isOpen());
  }

  /** If both boards are open, the button leads to the cup. */
  override updateView(): void {
    const isCup = eventBoards.cup.isOpen();
    this.buttons.cup.node.active = isCup;
    this.buttons.chef.node.active = !isCup;
  }
}
