import type { Node } from '../scene/node';
import { type Tween, tween } from './tween';

const fades = new WeakMap<Node, Tween<Node>>();

/** Lets it appear or go softly, from what is seen of it now. Once it has gone it is inactive. */
export function fade(node: Node, isShown: boolean, seconds = 0.15): void {
  fades.get(node)?.stop();
  if (!node.active) node.opacity = 0;
  node.active = true;
  const way = tween(node)
    .to(seconds, { opacity: isShown ? 255 : 0 })
    .call(() => {
      node.active = isShown;
    });
  fades.set(node, way.start());
}

/** For what has just taken a place: the next page of a window, or a list that arrives late. */
export function comeUp(node: Node): void {
  fades.get(node)?.stop();
  // The place doesn't go blank between.
  node.opacity = 90;
  fades.set(node, tween(node).to(0.16, { opacity: 255 }).start());
}
