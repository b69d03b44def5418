import { Renderer } from '../draw/renderer';
import type { Node } from '../scene/node';

/**
 * Removes the colours of everything that the node and the nodes below it show, or restores them.
 */
export function setGrey(node: Node, grey: boolean): void {
  for (const part of node.getComponentsInChildren(Renderer)) part.grey = grey;
}
