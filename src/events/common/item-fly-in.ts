import { Entry } from '../../core/entry';
import { type Frame, Node, type Point, Sprite, tween, uiSound } from '../../engine';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';

const SIZE = 92;
/** How far above its cell the item is shown before it flies away. */
const RISE = 80;

/**
 * Shows an item that the player has earned with a merge: it rises from its cell, stops for a
 * moment, and flies to `target`, the event's card or button. `from` is a position on the screen,
 * and `light` is a picture that turns behind the item. Resolves when the item has arrived.
 */
export async function flyItemToEntrance(
  frame: Frame | null,
  from: Readonly<Point>,
  target: Node,
  sound?: string,
  light?: Frame | null,
): Promise<void> {
  const node = new Node();
  node.name = 'item_fly_in';
  Entry.require(StatusBarViewController).showAnimationNode(node);
  const layer = node.parent;
  if (!layer) return;
  if (light) {
    tween(addPicture(node, light, 2 * SIZE))
      .by(2.5, { angle: -90 })
      .start();
  }
  addPicture(node, frame, SIZE);
  if (sound) uiSound.play(sound);

  const start = layer.toLocal(from);
  const top = { x: start.x, y: start.y + RISE };
  let end: Point = top;
  const fly = (share: number) =>
    node.setPosition(top.x + (end.x - top.x) * share, top.y + (end.y - top.y) * share);
  node.setPosition(start.x, start.y).setScale(0).opacity = 0;
  await tween(node)
    .to(0.5, { y: top.y, scale: 1, opacity: 255 }, { easing: 'backOut' })
    .delay(0.5)
    .call(() => {
      // The position of the target is read only now, because the row of order cards that contains
      // it has been scrolling until this moment.
      if (target.isValid) end = layer.toLocal(target.worldPosition);
    })
    .animate(1, fly, { easing: 'sineOut' })
    .to(0.1, { scale: 0 })
    .start().done;
  node.destroy();
}

function addPicture(parent: Node, frame: Frame | null, size: number): Node {
  const node = new Node();
  node.addComponent(Sprite).frame = frame;
  parent.addChild(node.setSize(size, size));
  return node;
}
