import { AssetsManager } from '../../core/assets/assets-manager';
import { gameCache } from '../../core/assets/game-cache';
import type { Atlas, Frame } from '../../engine';
import { ItemHelper } from './item-helper';

/** They stay: a new item must be there in the frame in which it comes up. */
const atlasCache = gameCache<Atlas | Promise<Atlas>>();

/** The picture of an item; null without one, and a failure for an id that no table has. */
export async function loadItemSprite(itemId: string): Promise<Frame | null> {
  if (!ItemHelper.itemConfigForId(itemId)) throw new Error(`Invalid item id: ${itemId}.`);
  return frameOf(itemId, await atlasFor(itemId));
}

/** Hands over the picture of an item: at once, but for the first moment of the game. */
export function withItemFrame(itemId: string, use: (frame: Frame | null) => void): void {
  const atlas = atlasFor(itemId);
  if (atlas instanceof Promise) {
    use(null);
    atlas.then(
      (loaded) => use(frameOf(itemId, loaded)),
      () => {},
    );
  } else use(frameOf(itemId, atlas));
}

const frameOf = (itemId: string, atlas: Atlas): Frame | null =>
  atlas.frame(ItemHelper.itemIconNameFor(itemId));

/** One that can't be loaded is tried again when the next item is shown. */
function atlasFor(itemId: string): Atlas | Promise<Atlas> {
  const atlases = atlasCache();
  const path = ItemHelper.itemIconAtlasFor(itemId);
  const known = atlases.get(path);
  if (known) return known;
  const loading = AssetsManager.instance.loadAtlasAsync(path);
  atlases.set(path, loading);
  loading.then(
    (atlas) => atlases.set(path, atlas),
    () => atlases.delete(path),
  );
  return loading;
}
