import { type Node, type Tween, tween } from '../engine';

/**
 * Enlarges nodes for a moment, because something has hit them or in response to a tap elsewhere.
 */
export function pulseOnce(...nodes: readonly Node[]): void {
  for (const node of nodes) {
    pulses.get(node)?.stop();
    const motion = tween(node)
      .to(0.05, { scale: 1.2 }, { easing: 'sineOut' })
      .to(0.14, { scale: 1 }, { easing: 'backOut' })
      .start();
    pulses.set(node, motion);
  }
}

const pulses = new WeakMap<Node, Tween<Node>>();
