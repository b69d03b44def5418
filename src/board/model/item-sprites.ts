import { AssetsManager } from '../../core/assets/assets-manager';
import { cachePerGame } from '../../core/assets/game-cache';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import type { Atlas, Frame, Sprite } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { setFrameAndFadeInIfLate } from '../../ui/change-frame';
import { setRewardPicture } from '../../ui/reward/reward-manager';
import { ItemHelper } from './item-helper';

/** Atlases stay loaded, so that a new item can be drawn in the frame in which it appears. */
const atlasCache = cachePerGame<Atlas>();
/** Atlases that are still loading. Their items are shown without a picture until then. */
const loadingAtlases = cachePerGame<Promise<Atlas | null>>();

/**
 * Returns the picture of an item, or null if it has none, for example because no table has its id.
 * Rejects if the picture can't be loaded.
 */
export async function loadItemSprite(itemId: string): Promise<Frame | null> {
  return frameOf(itemId, await loadAtlas(ItemHelper.itemIconAtlasFor(itemId)));
}

const wantedItemIds = new WeakMap<Sprite, string | null>();

/**
 * Shows the picture of an item as soon as it is loaded, unless the sprite was given another item
 * meanwhile. Null clears the sprite, so that a picture of another kind can be put there.
 */
export function showItem(sprite: Sprite, itemId: string | null): void {
  wantedItemIds.set(sprite, itemId);
  const put = (frame: Frame | null, isLate = false): void => {
    if (wantedItemIds.get(sprite) !== itemId || !sprite.isValid) return;
    if (isLate) setFrameAndFadeInIfLate(sprite, frame);
    else sprite.frame = frame;
  };
  if (itemId === null || !requestItemFrame(itemId, put)) put(null);
}

/**
 * Like `showItem`, but a tap on the picture shows how the item is made. Only for pictures that have
 * no other reaction to a tap.
 */
export function showItemWithDetailTap(sprite: Sprite, itemId: string | null): void {
  const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;
  void setRewardPicture(
    sprite,
    itemId ? pbMsg.RewardItem.create({ type, itemId, amount: 1 }) : null,
  );
}

/**
 * Calls `show` with the picture of an item as soon as its atlas is loaded, however long that takes.
 * Returns true if the atlas was loaded already, so that `show` was called at once.
 */
export function requestItemFrame(
  itemId: string,
  show: (frame: Frame | null, isLate?: boolean) => void,
): boolean {
  const path = ItemHelper.itemIconAtlasFor(itemId);
  const atlas = atlasCache().get(path);
  if (atlas) {
    show(frameOf(itemId, atlas));
    return true;
  }
  let coming = loadingAtlases().get(path);
  if (!coming) {
    coming = retryLoadWhileWanted(
      `The atlas ${path}`,
      () => loadAtlas(path),
      () => true,
    );
    loadingAtlases().set(path, coming);
  }
  void coming.then((loaded) => loaded && show(frameOf(itemId, loaded), true));
  return false;
}

const frameOf = (itemId: string, atlas: Atlas): Frame | null =>
  atlas.frame(ItemHelper.itemIconNameFor(itemId));

async function loadAtlas(path: string): Promise<Atlas> {
  const atlases = atlasCache();
  const atlas = atlases.get(path) ?? (await AssetsManager.instance.loadAtlasAsync(path));
  atlases.set(path, atlas);
  return atlas;
}
