import { AssetsManager } from '../../core/assets/assets-manager';
import type { Atlas, Frame } from '../../engine';
import { ItemHelper } from '../model/item-helper';

/** They stay: a new thing must be there in the frame in which it comes up. */
const atlases = new Map<string, Atlas | Promise<Atlas>>();

/** Hands over the picture of an item: at once, but for the first moment of the game. */
export function withItemFrame(itemId: string, use: (frame: Frame | null) => void): void {
  const path = ItemHelper.itemIconAtlasFor(itemId);
  const show = (atlas: Atlas): void => use(atlas.frame(ItemHelper.itemIconNameFor(itemId)));
  const atlas = atlases.get(path) ?? load(path);
  if (atlas instanceof Promise) {
    use(null);
    atlas.then(show, () => {});
  } else show(atlas);
}

/** One that can't be loaded is tried again when the next thing is shown. */
function load(path: string): Promise<Atlas> {
  const loading = AssetsManager.instance.loadAtlasAsync(path);
  atlases.set(path, loading);
  loading.then(
    (atlas) => atlases.set(path, atlas),
    () => atlases.delete(path),
  );
  return loading;
}
