import { type Node, type Tween, tween } from '../../engine';

/** Seconds for which the counter stays visible after its last change. */
const STAY = 1.8;

/**
 * A counter that has no fixed place in the status bar. It is only visible while its number changes.
 */
export class PassingCounter {
  private motion: Tween<Node> | null = null;

  constructor(private readonly node: Node) {}

  showBriefly(): void {
    const { node } = this;
    this.motion?.stop();
    if (!node.active) node.setScale(0.6).opacity = 0;
    node.active = true;
    this.motion = tween(node)
      .to(0.2, { scale: 1, opacity: 255 }, { easing: 'backOut' })
      .delay(STAY)
      .to(0.2, { scale: 0.8, opacity: 0 }, { easing: 'sineIn' })
      .call(() => {
        node.active = false;
      })
      .start();
  }
}
