import { type Node, type Tween, tween } from '../../../engine';

/** Returns a trembling motion around the angle `tilt`, where the node also comes to rest. */
export function shakeTween(node: Node, steps: number, tilt = 0): Tween {
  const motion = tween(node);
  for (let step = 0; step < steps; step++) motion.to(0.05, { angle: tilt + (step % 2 ? -3 : 3) });
  return motion.set({ angle: tilt });
}
