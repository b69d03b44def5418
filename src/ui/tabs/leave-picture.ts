import { Node, Sprite, takeSnapshot, tween } from '../../engine';

/**
 * For a page that is off from this frame on: a picture of it fades out over the one that has come. The page itself
 * can't stay for that, for the graphics chip has no room for two.
 */
export function leavePicture(page: Node): void {
  const { parent, x, y, width, height } = page;
  if (!parent || !page.isSeen) return;
  const frame = takeSnapshot(page, FINENESS);
  const picture = new Node('last page').setPosition(x, y).setSize(width, height);
  picture.setAnchor(page.anchorX, page.anchorY);
  picture.addComponent(Sprite).frame = frame;
  picture.on('destroyed', () => frame.destroy());
  parent.addChild(picture);
  tween(picture)
    .to(0.15, { opacity: 0 })
    .call(() => picture.destroy())
    .start()
    // The first frame of the next page is a long one.
    .unhurried();
}

/** It is soon gone, and a quarter of the pixels is drawn in an instant. */
const FINENESS = 0.5;
