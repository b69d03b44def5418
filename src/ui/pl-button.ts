import { Button, registered, type TouchEvent } from '../engine';

/**
 * The game's button. Moving the finger cancels the press, so that players can drag a list by its
 * buttons.
 */
@registered('PLButton')
export class PLButton extends Button {
  override cancelOnDrag = true;

  /**
   * For buttons whose action can change at any moment. `chooseAction` is called when the finger
   * comes down, and returns the function that the click will run. Changes after that, for example
   * by another finger, make no difference.
   */
  chooseActionOnPress(chooseAction: (touch: TouchEvent) => (() => void) | undefined): void {
    this.onTouchStart = (touch) => {
      this.onTouchEnd = chooseAction(touch) ?? null;
    };
  }
}
