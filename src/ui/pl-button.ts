import { Button, registered, type TouchEvent } from '../engine';

/** The game's button. Moving the finger on it takes the press back, so that lists can be dragged. */
@registered('PLButton')
export class PLButton extends Button {
  override cancelOnDrag = true;

  /**
   * For a button that means something else from moment to moment. `press` is called as the finger comes
   * down and returns what its click does, whatever another finger changes meanwhile.
   */
  onPress(press: (touch: TouchEvent) => (() => void) | undefined): void {
    this.onTouchStart = (touch) => {
      this.onTouchEnd = press(touch) ?? null;
    };
  }
}
