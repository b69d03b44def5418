import { AssetsManager } from '../../core/assets/assets-manager';
import type { Atlas, Frame } from '../../engine';
import { ItemHelper } from './item-helper';

/** Loaded once and kept: items are on the screen most of the time. */
const atlases = new Map<string, Promise<Atlas>>();

/** The picture of an item; fails for an id that no table has, and answers null without a picture. */
export async function loadItemSprite(itemId: string, suffix = ''): Promise<Frame | null> {
  const name = ItemHelper.itemIconNameFor(itemId, suffix);
  if (!name) throw new Error(`Invalid item id: ${itemId}.`);
  const path = ItemHelper.itemIconAtlasFor(itemId);
  const atlas = atlases.get(path) ?? AssetsManager.instance.loadAtlasAsync(path);
  atlases.set(path, atlas);
  atlas.catch(() => atlases.delete(path));
  return (await atlas).frame(name);
}
