import { Button, registered } from '../engine';

/** The game's button. Moving the finger on it takes the press back, so that lists can be dragged. */
@registered('PLButton')
export class PLButton extends Button {
  override cancelOnDrag = true;
}
