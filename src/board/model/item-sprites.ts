import { AssetsManager } from '../../core/assets/assets-manager';
import { cachePerGame } from '../../core/assets/game-cache';
import { loadWhileWanted } from '../../core/assets/load-while-wanted';
import type { Atlas, Frame, Sprite } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { setLoadedFrame } from '../../ui/change-frame';
import { showReward } from '../../ui/reward/reward-manager';
import { ItemHelper } from './item-helper';

/** Kept loaded: a new item is drawn in the same frame in which it appears. */
const atlasCache = cachePerGame<Atlas>();
/** Under way, for items that are shown without a picture until then. */
const loadingAtlases = cachePerGame<Promise<Atlas | null>>();

/** The picture of an item; null without one, as for an id that no table has. */
export async function loadItemSprite(itemId: string): Promise<Frame | null> {
  return frameOf(itemId, await loadAtlas(ItemHelper.itemIconAtlasFor(itemId)));
}

/** The item that each sprite is to show. */
const wantedItemIds = new WeakMap<Sprite, string | null>();

/**
 * The picture comes as soon as it is there, unless the sprite is to show another item by then, or none:
 * null makes way for a picture of another kind.
 */
export function showItem(sprite: Sprite, itemId: string | null): void {
  wantedItemIds.set(sprite, itemId);
  const put = (frame: Frame | null, isLate = false): void => {
    if (wantedItemIds.get(sprite) !== itemId || !sprite.isValid) return;
    if (isLate) setLoadedFrame(sprite, frame);
    else sprite.frame = frame;
  };
  if (itemId === null) put(null);
  else requestItemFrame(itemId, put);
}

/** The same where the picture takes no tap of its own: there a tap tells how the item is made. */
export function showItemWithDetailTap(sprite: Sprite, itemId: string | null): void {
  const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;
  void showReward(sprite, itemId ? pbMsg.RewardItem.create({ type, itemId, amount: 1 }) : null);
}

/**
 * Hands over the picture of an item: at once when its atlas is there, or else null now and the picture
 * later, however long that takes.
 */
export function requestItemFrame(
  itemId: string,
  use: (frame: Frame | null, isLate?: boolean) => void,
): void {
  const path = ItemHelper.itemIconAtlasFor(itemId);
  const atlas = atlasCache().get(path);
  if (atlas) {
    use(frameOf(itemId, atlas));
    return;
  }
  use(null);
  let coming = loadingAtlases().get(path);
  if (!coming) {
    coming = loadWhileWanted(
      `The atlas ${path}`,
      () => loadAtlas(path),
      () => true,
    );
    loadingAtlases().set(path, coming);
  }
  void coming.then((loaded) => loaded && use(frameOf(itemId, loaded), true));
}

const frameOf = (itemId: string, atlas: Atlas): Frame | null =>
  atlas.frame(ItemHelper.itemIconNameFor(itemId));

async function loadAtlas(path: string): Promise<Atlas> {
  const atlases = atlasCache();
  const atlas = atlases.get(path) ?? (await AssetsManager.instance.loadAtlasAsync(path));
  atlases.set(path, atlas);
  return atlas;
}
