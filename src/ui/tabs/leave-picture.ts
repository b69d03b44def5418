import { Node, Sprite, takeSnapshot, tween } from '../../engine';

/**
 * Lets a snapshot of the page fade out over the next page. Must be called in the frame in which the
 * page is hidden. The page itself can't stay visible, because the graphics memory has no room for
 * two pages.
 */
export function fadeOutSnapshotOf(page: Node): void {
  const { parent } = page;
  if (!parent) return;
  // If the player turns the pages quickly, snapshots of earlier pages are still fading. They stay
  // above the new snapshot, because they already lay above this page.
  const earlier = parent.children.filter(({ name }) => name === NAME);
  if (page.wasVisibleLastFrame) parent.addChild(createFadingSnapshot(page));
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
    // The first frame of the next page takes long, which must not shorten the visible part of this
    // motion.
    .tolerateSlowStart();
  return picture;
}

const NAME = 'last page';

/**
 * The snapshot is visible only briefly, so half the width and height are enough. A quarter of the
 * pixels is drawn much faster.
 */
const SNAPSHOT_SCALE = 0.5;
