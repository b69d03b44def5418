import { type Node, tween } from '../../engine';

/** Lets the props of the kit's `offerStage` float without end, each at its own pace. */
export function floatPropsForever(scene: Node): void {
  const props = scene.children.filter(({ name }) => name === 'prop');
  for (const [index, prop] of props.entries()) {
    const seconds = 1.3 + 0.23 * index;
    tween(prop)
      .by(seconds, { y: 10, angle: 4 }, { easing: 'sineInOut' })
      .by(seconds, { y: -10, angle: -4 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }
}
