import { BoardType } from '../../board/model/game-board-define';
import { SDKManager } from '../../platform/sdk-manager';
import { PLButton } from '../../ui';
import { JumpAnimation } from '../jump-animation';
import { eventBoards } from '../ports';
import { StripView } from './strip-view';

/**
 * The button that leads from the main board to the board of a live event. It is shown while such a
 * board is open.
 */
export class BoardChangeView extends StripView {
  override readonly reservedRow = 'upper';
  private readonly buttons = this.needs({ cup: PLButton, chef: PLButton });
  private readonly icons = this.needs({ trophy: JumpAnimation, pan: JumpAnimation });

  /** Lets the icon jump if there is nothing better to do on this board. */
  set isBestNextStep(value: boolean) {
    for (const icon of Object.values(this.icons)) {
      if (value) icon.play();
      else icon.stop();
    }
  }

  protected override onInit(): void {
    for (const icon of Object.values(this.icons)) icon.rememberPosition();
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
