import { type Color, clock, type Frame, fadeAway, Node, Sprite, tween, tweens } from '../engine';

/** The colours of those whose first picture is coming up. */
const finalColors = new WeakMap<Sprite, Color>();

/** The sprite shows another frame from now on. What the player saw of the last one fades over it. */
export function crossfadeFrame(sprite: Sprite, frame: Frame | null): void {
  const { node, frame: last, type, color } = sprite;
  if (frame === last) return;
  setLoadedFrame(sprite, frame);
  if (!last || !node.isAlreadyVisible) return;
  const before = new Node('before').setAnchor(node.anchorX, node.anchorY);
  before.setSize(node.width, node.height);
  Object.assign(before.addComponent(Sprite), { type, color, frame: last });
  node.addChild(before, 0);
  fadeAway(before);
}

/**
 * For a frame that may be late: it comes up where the player has seen none. Another one gives way at once, as
 * in the rows that a list uses again. `asked` is `clock.drawn` when it was asked for: what comes by the next
 * frame was loaded, and is there at once. Else all rows that scroll in would be pale.
 */
export function setLoadedFrame(sprite: Sprite, frame: Frame | null, requestFrame = 0): void {
  const isFirst = !sprite.frame && frame !== null && clock.drawnFrames - requestFrame > 1;
  sprite.frame = frame;
  if (!isFirst || !sprite.node.isAlreadyVisible) return;
  // By its colour: the opacity of its node may tell something else.
  const color = finalColors.get(sprite) ?? sprite.color;
  finalColors.set(sprite, color);
  tweens.stopAllOf(sprite);
  sprite.color = `${color.slice(0, 7) as Color}00`;
  tween(sprite)
    .to(0.15, { color })
    .call(() => finalColors.delete(sprite))
    .start();
}
