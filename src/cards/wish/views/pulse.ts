/*
 * Runs an endless scale tween while switched on, and resets the scale to 1 at each switch.
 */
import { type Node, type Tween, tween } from '../../../engine';

/** Makes a node grow and shrink to draw the player's attention. */
export class Pulse {
  private motion: Tween | null = null;

  constructor(
    private readonly node: Node,
    private readonly scale = 1.03,
  ) {}

  set isOn(isOn: boolean) {
    // Setting the same value again is ignored, so repeated refreshes don't restart the rhythm.
    if (isOn === !!this.motion) return;
    this.motion?.stop();
    this.motion = null;
    this.node.setScale(1);
    if (!isOn) return;
    this.motion = tween(this.node)
      .delay(0.3)
      .to(0.7, { scale: this.scale }, { easing: 'sineInOut' })
      .to(0.7, { scale: 1 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }
}
