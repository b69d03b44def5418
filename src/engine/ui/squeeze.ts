import type { Node } from '../scene/node';

interface Squeezed {
  readonly node: Node;
  /** The scale that others gave it, and the one that it shows. */
  ownX: number;
  ownY: number;
  shownX: number;
  shownY: number;
}

/**
 * Scales nodes by a common factor, on top of the scale that they have from elsewhere: a button that
 * is tapped while it pops in or breathes ends at the size that it was given, not at half a press.
 */
export class Squeeze {
  private amount = 1;
  private nodes: Squeezed[] = [];

  /** Which nodes are meant from now on; call it while the factor is 1. */
  setNodes(nodes: readonly Node[]): void {
    this.nodes = nodes.map((node) => {
      const { scaleX: x, scaleY: y } = node;
      return { node, ownX: x, ownY: y, shownX: x, shownY: y };
    });
  }

  get factor(): number {
    return this.amount;
  }
  set factor(value: number) {
    this.amount = value;
    for (const part of this.nodes) {
      const { node } = part;
      // Each for itself: a card that turns over changes only one.
      if (node.scaleX !== part.shownX) part.ownX = node.scaleX;
      if (node.scaleY !== part.shownY) part.ownY = node.scaleY;
      part.shownX = part.ownX * value;
      part.shownY = part.ownY * value;
      node.setScale(part.shownX, part.shownY);
    }
  }
}
