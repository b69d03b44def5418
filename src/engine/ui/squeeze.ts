import type { Node } from '../scene/node';

/**
 * Scales a node on top of the scale that it has from elsewhere: a button that is tapped while it pops
 * in or breathes ends at the size that it was given, not at half a press.
 */
export class Squeeze {
  private amount = 1;
  /** The scale that others gave it, and the one that it shows. */
  private ownX = 1;
  private ownY = 1;
  private shownX = 1;
  private shownY = 1;

  constructor(private readonly node: Node) {}

  get factor(): number {
    return this.amount;
  }
  set factor(value: number) {
    const { node } = this;
    if (node.scaleX !== this.shownX || node.scaleY !== this.shownY) {
      this.ownX = node.scaleX;
      this.ownY = node.scaleY;
    }
    this.amount = value;
    this.shownX = this.ownX * value;
    this.shownY = this.ownY * value;
    node.setScale(this.shownX, this.shownY);
  }
}
