import { type Frame, fadeAway, Node, Sprite } from '../engine';

/** The sprite shows another frame from now on. What the player saw of the last one fades over it. */
export function changeFrame(sprite: Sprite, frame: Frame | null): void {
  const { node, frame: last, type, color } = sprite;
  if (frame === last) return;
  sprite.frame = frame;
  if (!last || !node.isSeen) return;
  const before = new Node('before').setAnchor(node.anchorX, node.anchorY);
  before.setSize(node.width, node.height);
  Object.assign(before.addComponent(Sprite), { type, color, frame: last });
  node.addChild(before, 0);
  fadeAway(before);
}
