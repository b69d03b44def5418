import { Component, type Point, registered, type Tween, tween } from '../engine';

/** Lets its node jump every few seconds, to point out something that the player can do now. */
@registered('JumpAnimation')
export class JumpAnimation extends Component {
  private readonly rest: Point = { x: 0, y: 0 };
  private jumps: Tween | null = null;

  /**
   * Remembers the current position as the one from which the node jumps. Call this again after the
   * node was moved.
   */
  rememberPosition(): void {
    this.rest.x = this.node.x;
    this.rest.y = this.node.y;
  }

  /** Starts the jumps. They repeat until `stop` is called. */
  play(): void {
    if (this.jumps) return;
    const { node } = this;
    const { y } = this.rest;
    this.jumps = tween(node)
      .delay(1.4)
      .to(0.1, { scaleX: 1.1, scaleY: 0.88 }, { easing: 'sineOut' })
      .to(0.18, { scaleX: 0.95, scaleY: 1.06, y: y + 16 }, { easing: 'sineOut' })
      .to(0.16, { scaleX: 1.06, scaleY: 0.92, y }, { easing: 'sineIn' })
      .to(0.18, { scaleX: 1, scaleY: 1 }, { easing: 'backOut' })
      .delay(1.4)
      .repeatForever()
      .start();
  }

  stop(): void {
    this.jumps?.stop();
    this.jumps = null;
    this.node.setPosition(this.rest.x, this.rest.y).setScale(1);
  }

  override onDisable(): void {
    if (this.jumps) this.stop();
  }
}
