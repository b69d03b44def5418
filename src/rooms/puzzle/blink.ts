/*
 * Fades a node in and out to draw the eye, and uses this to flash a border picture on a puzzle's
 * anchor node. The picture's atlas is loaded for this one blink and released after it.
 */
import { AssetsManager } from '../../core/assets/assets-manager';
import { Logger } from '../../core/logger';
import { type Node, Sprite, tween } from '../../engine';
import { RoomResourceLoader } from '../model/room-resource-loader';
import type { RoomPuzzle } from './puzzle-data';

export async function blinkThenHide(node: Node): Promise<void> {
  // Each pass fades in and out in 0.6 seconds, starting and ending transparent.
  node.opacity = 0;
  await tween(node).to(0.3, { opacity: 255 }).to(0.3, { opacity: 0 }).repeat(3).start().done;
}

/**
 * Shows a blinking border round the problem of a puzzle. Shows nothing if the border's picture
 * can't be loaded.
 */
export async function blinkBorder({ borderAnimation }: RoomPuzzle, roomId: string): Promise<void> {
  if (!borderAnimation) return;
  const { anchorNode, atlas, borderImage } = borderAnimation;
  const path = RoomResourceLoader.roomResourcePathWithId(roomId, `textures/${atlas}`);
  const pictures = await AssetsManager.instance.loadAtlasAsync(path).catch((error: unknown) => {
    Logger.warn("The border of a puzzle can't be loaded:", error);
    return null;
  });
  if (!pictures) return;
  const frame = pictures.frame(borderImage);
  if (!frame) Logger.warn(`${borderImage} not found in atlas ${path}`);
  else if (anchorNode.isValid) {
    const sprite = anchorNode.getComponent(Sprite) ?? anchorNode.addComponent(Sprite);
    sprite.sizeMode = 'raw';
    sprite.frame = frame;
    await blinkThenHide(anchorNode);
    // The node may have been destroyed during the blink. The frame comes off before its atlas is
    // released.
    if (sprite.isValid) sprite.frame = null;
  }
  // Also reached without a frame or a valid node, because the atlas was loaded then, too.
  AssetsManager.release(path, 'atlas');
}
