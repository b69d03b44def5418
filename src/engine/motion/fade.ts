import type { Node } from '../scene/node';
import { type Tween, tween } from './tween';
import { tweens } from './tweens';

const fades = new WeakMap<Node, { readonly way: Tween<Node>; readonly isShown: boolean }>();

/**
 * Fades a node in or out, starting from its current opacity. If its parent isn't visible yet, the
 * node changes at once. Touches ignore a node as soon as it begins to fade out, and it becomes
 * inactive at the end. This function may be called every frame. With 0 `seconds`, it also completes
 * a fade that is under way.
 */
export function fade(node: Node, isShown: boolean, seconds = 0.15): void {
  const last = fades.get(node);
  // The player has never seen a node that was created in this frame, so it can be hidden without a
  // fade.
  if (
    seconds === 0 ||
    !node.parent?.wasVisibleLastFrame ||
    (!isShown && !node.wasVisibleLastFrame)
  ) {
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
      // Restores the opacity, in case other code activates the node without a fade.
      if (!isShown) Object.assign(node, { active: false, opacity: 255 });
    });
  fades.set(node, { way: way.start(), isShown });
  if (isShown) return;
  node.addTouchBlock();
  void way.done.then(() => node.removeOneTouchBlock());
}

/**
 * Fades out a node that isn't needed any more, even while it is still fading in. Destroys it at
 * once if its parent isn't visible.
 */
export function fadeOutAndDestroy(node: Node, seconds = 0.15): void {
  if (!node.parent?.wasVisibleLastFrame) {
    node.destroy();
    return;
  }
  node.addTouchBlock();
  tweens.stopAllOf(node);
  tween(node)
    .to(seconds, { opacity: 0 })
    .call(() => node.destroy())
    .start();
}

/**
 * Fades in content that has just replaced other content on the screen, such as the next page of a
 * window, or a list that arrives late.
 */
export function fadeInNewContent(node: Node): void {
  if (!node.parent?.wasVisibleLastFrame) return;
  fades.get(node)?.way.stop();
  // Doesn't start at 0, because the place would look empty for a moment.
  node.opacity = 90;
  const way = tween(node).to(0.16, { opacity: 255 });
  fades.set(node, { way: way.start(), isShown: true });
}
