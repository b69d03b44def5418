import type { Node } from '../../src/engine';

/** The node and those below it that can be seen, none of them as faint as that or fainter. */
export function* visibleNodes(node: Node, faint = 0): Generator<Node> {
  if (!node.active || node.opacity <= faint || node.scaleX === 0 || node.scaleY === 0) return;
  yield node;
  for (const child of node.children) yield* visibleNodes(child, faint);
}
