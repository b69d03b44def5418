import { type Atlas, fadeInNewContent, type Node, Sprite, tween } from '../../engine';

/**
 * Final places of the photos. The newest lies in front, the two before it are fanned out behind it.
 */
const places = [
  { name: 'photo_1', x: 0, y: 0, angle: -2, scale: 1 },
  { name: 'photo_2', x: 188, y: -10, angle: -11, scale: 0.62 },
  { name: 'photo_3', x: -188, y: -10, angle: 11, scale: 0.62 },
] as const;
/** Scale of the front photo if there are others, so that it doesn't hide them. */
const AMONG_OTHERS = 0.8;

/**
 * Lays out photos of the last three of these rooms. The frames fan out at once, and the pictures
 * appear in them when they are loaded.
 */
export async function fanOutPhotos(
  parent: Node,
  roomIds: readonly string[],
  pictures: Promise<Atlas | null>,
): Promise<void> {
  const photos = places.flatMap(({ name, ...place }, index) => {
    const node = parent.find(name);
    const picture = node?.find('picture')?.getComponent(Sprite);
    const roomId = roomIds.at(-1 - index);
    if (!node || !picture) return [];
    node.active = roomId !== undefined;
    node.setPosition(0, 0).setScale(place.scale);
    node.angle = places[0].angle;
    picture.frame = null;
    const scale = index === 0 && roomIds.length > 1 ? AMONG_OTHERS : place.scale;
    tween(node)
      .delay(0.5)
      .to(0.4, { ...place, scale }, { easing: 'backOut' })
      .start();
    return roomId ? { picture, roomId } : [];
  });
  const atlas = await pictures;
  for (const { picture, roomId } of photos) {
    if (!picture.isValid || !parent.activeInHierarchy) continue;
    picture.frame = atlas?.frame(roomId) ?? null;
    fadeInNewContent(picture.node);
  }
}
