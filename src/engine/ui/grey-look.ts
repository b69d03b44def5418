import { Renderer } from '../draw/renderer';
import type { Node } from '../scene/node';

/** Takes the colour from all that a node and those below it show, or gives it back. */
export function setGrey(node: Node, grey: boolean): void {
  for (const part of node.getComponentsInChildren(Renderer)) part.grey = grey;
}
