import type { Node } from '../scene/node';
import { type Tween, tween } from './tween';

const fades = new WeakMap<Node, { readonly way: Tween<Node>; readonly isShown: boolean }>();

/**
 * Lets it appear or go softly, from what is seen of it now. Once it has gone it is inactive. It may be
 * asked for in every frame.
 */
export function fade(node: Node, isShown: boolean, seconds = 0.15): void {
  const last = fades.get(node);
  if (node.active ? last?.way.running && last.isShown === isShown : !isShown) return;
  last?.way.stop();
  if (!node.active) node.opacity = 0;
  node.active = true;
  const way = tween(node)
    .to(seconds, { opacity: isShown ? 255 : 0 })
    .call(() => {
      if (!isShown) node.active = false;
    });
  fades.set(node, { way: way.start(), isShown });
}

/** For what has just taken a place: the next page of a window, or a list that arrives late. */
export function comeUp(node: Node): void {
  fades.get(node)?.way.stop();
  // The place doesn't go blank between.
  node.opacity = 90;
  const way = tween(node).to(0.16, { opacity: 255 });
  fades.set(node, { way: way.start(), isShown: true });
}
