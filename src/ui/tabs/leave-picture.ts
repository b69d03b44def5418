import { Node, Sprite, takeSnapshot, tween } from '../../engine';

/**
 * For a page that is off from this frame on: a picture of it fades out over the one that has come. The page itself
 * can't stay for that, for the graphics chip has no room for two.
 */
export function fadeOutSnapshotOf(page: Node): void {
  const { parent } = page;
  if (!parent) return;
  // Who turns on at once still sees these, over the page that came between.
  const earlier = parent.children.filter(({ name }) => name === NAME);
  if (page.isAlreadyVisible) parent.addChild(createFadingSnapshot(page));
  for (const picture of earlier) picture.siblingIndex = -1;
}

function createFadingSnapshot(page: Node): Node {
  const { x, y, width, height } = page;
  const frame = takeSnapshot(page, SNAPSHOT_SCALE);
  const picture = new Node(NAME).setPosition(x, y).setSize(width, height);
  picture.setAnchor(page.anchorX, page.anchorY);
  picture.addComponent(Sprite).frame = frame;
  picture.on('destroyed', () => frame.destroy());
  tween(picture)
    .to(0.15, { opacity: 0 })
    .call(() => picture.destroy())
    .start()
    // The first frame of the next page is a long one.
    .tolerateSlowStart();
  return picture;
}

const NAME = 'last page';

/** It is soon gone, and a quarter of the pixels is drawn in an instant. */
const SNAPSHOT_SCALE = 0.5;
