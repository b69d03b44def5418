import {
  type Color,
  clock,
  type Frame,
  fadeOutAndDestroy,
  Node,
  Sprite,
  tween,
  tweens,
} from '../engine';

/** The colours that sprites have when their first frame has completely faded in. */
const finalColors = new WeakMap<Sprite, Color>();

/**
 * Shows another frame on the sprite. If the player has seen the previous frame, that fades out on
 * top of the new one.
 */
export function crossfadeFrame(sprite: Sprite, frame: Frame | null): void {
  const { node, frame: last, type, color } = sprite;
  if (frame === last) return;
  setFrameAndFadeInIfLate(sprite, frame);
  if (!last || !node.wasVisibleLastFrame) return;
  const before = new Node('before').setAnchor(node.anchorX, node.anchorY);
  before.setSize(node.width, node.height);
  Object.assign(before.addComponent(Sprite), { type, color, frame: last });
  node.addChild(before, 0);
  fadeOutAndDestroy(before);
}

/**
 * Sets a frame that may have taken a while to load. If the player has seen the sprite empty until
 * now, the frame fades in. If it replaces another frame, it appears at once, as in rows that a list
 * reuses.
 *
 * `requestedAtStep` is the value of `clock.drawSteps` when the frame was requested. A frame that
 * arrives before the screen is drawn again was already loaded, so it appears at once. Otherwise,
 * all rows that scroll into view would look pale for a moment.
 */
export function setFrameAndFadeInIfLate(
  sprite: Sprite,
  frame: Frame | null,
  requestedAtStep = 0,
): void {
  const isFirst = !sprite.frame && frame !== null && clock.drawSteps - requestedAtStep > 1;
  sprite.frame = frame;
  if (!isFirst || !sprite.node.wasVisibleLastFrame) return;
  // Fades the alpha of the sprite's colour instead of the opacity of its node, because other code
  // may already use that opacity.
  const color = finalColors.get(sprite) ?? sprite.color;
  finalColors.set(sprite, color);
  tweens.stopAllOf(sprite);
  sprite.color = `${color.slice(0, 7) as Color}00`;
  tween(sprite)
    .to(0.15, { color })
    .call(() => finalColors.delete(sprite))
    .start();
}
