import { Button, registered, type TouchEvent } from '../engine';

/**
 * The game's button. Moving the finger cancels the press, so that players can drag a list by its
 * buttons.
 */
@registered('PLButton')
export class PLButton extends Button {
  override cancelOnDrag = true;

  /**
   * For a button whose action can change from moment to moment. `chooseAction` is called when
   * the finger comes down, and returns what the click will do, whatever another finger changes
   * meanwhile.
   */
  chooseActionOnPress(chooseAction: (touch: TouchEvent) => (() => void) | undefined): void {
    this.onTouchStart = (touch) => {
      this.onTouchEnd = chooseAction(touch) ?? null;
    };
  }
}
