import type { Node } from '../../src/engine';

/**
 * Returns the node and all its descendants that players can see. Leaves out nodes whose opacity is
 * `faint` or less, and everything inside them.
 */
export function* visibleNodes(node: Node, faint = 0): Generator<Node> {
  if (!node.active || node.opacity <= faint || node.scaleX === 0 || node.scaleY === 0) return;
  yield node;
  for (const child of node.children) yield* visibleNodes(child, faint);
}
