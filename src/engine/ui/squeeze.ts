import type { Node } from '../scene/node';

interface Squeezed {
  readonly node: Node;
  /** The scale that other code has given the node, and the scale that it has now. */
  ownX: number;
  ownY: number;
  shownX: number;
  shownY: number;
}

/**
 * Scales nodes by a common factor, in addition to the scale that other code gives them. So a button
 * that is tapped while another animation changes its size still ends at its proper size.
 */
export class Squeeze {
  private amount = 1;
  private nodes: Squeezed[] = [];

  /** Sets the nodes that are scaled from now on. Must be called while the factor is 1. */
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
      // If other code has changed the node's scale, adopt that scale. Each axis is checked
      // separately, because a card that turns over changes only one of them.
      if (node.scaleX !== part.shownX) part.ownX = node.scaleX;
      if (node.scaleY !== part.shownY) part.ownY = node.scaleY;
      part.shownX = part.ownX * value;
      part.shownY = part.ownY * value;
      node.setScale(part.shownX, part.shownY);
    }
  }
}
