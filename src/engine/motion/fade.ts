import type { Node } from '../scene/node';
import { type Tween, tween } from './tween';
import { tweens } from './tweens';

const fades = new WeakMap<Node, { readonly way: Tween<Node>; readonly isShown: boolean }>();

/**
 * Lets it appear or go softly, from what is seen of it now; at once where its place isn't seen yet. Once it has
 * gone it is inactive, and fingers don't find it from the start. It may be asked for in every frame. With 0
 * seconds it also ends a way that has begun.
 */
export function fade(node: Node, isShown: boolean, seconds = 0.15): void {
  const last = fades.get(node);
  // What was made in this frame, and isn't wanted, was never seen.
  if (seconds === 0 || !node.parent?.isAlreadyVisible || (!isShown && !node.isAlreadyVisible)) {
    last?.way.stop();
    node.active = isShown;
    node.opacity = 255;
    return;
  }
  const isThere = last?.way.isRunning ? last.isShown === isShown : isShown && node.opacity === 255;
  if (node.active ? isThere : !isShown) return;
  last?.way.stop();
  if (!node.active) node.opacity = 0;
  node.active = true;
  const way = tween(node)
    .to(seconds, { opacity: isShown ? 255 : 0 })
    .call(() => {
      // Whoever switches it on again by itself finds it as it was.
      if (!isShown) Object.assign(node, { active: false, opacity: 255 });
    });
  fades.set(node, { way: way.start(), isShown });
  if (isShown) return;
  node.blockTouches();
  void way.done.then(() => node.unblockTouches());
}

/** For what isn't needed any more, also half-way in: it is destroyed once it has gone. */
export function fadeOutAndDestroy(node: Node, seconds = 0.15): void {
  if (!node.parent?.isAlreadyVisible) {
    node.destroy();
    return;
  }
  node.blockTouches();
  tweens.stopAllOf(node);
  tween(node)
    .to(seconds, { opacity: 0 })
    .call(() => node.destroy())
    .start();
}

/** For what has just taken a place that is seen: the next page of a window, or a list that arrives late. */
export function fadeIn(node: Node): void {
  if (!node.parent?.isAlreadyVisible) return;
  fades.get(node)?.way.stop();
  // The place doesn't go blank between.
  node.opacity = 90;
  const way = tween(node).to(0.16, { opacity: 255 });
  fades.set(node, { way: way.start(), isShown: true });
}
