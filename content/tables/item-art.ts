import { itemPicture } from '../art/items';
import type { Pictures } from '../art/picture';
import type { Chain } from './chain';
import { itemKey } from './item-rows';

/**
 * Returns how each item is drawn, such as "cherry-blossom", by the name of its frame in the atlas.
 */
export function itemArtByFrame(chains: readonly Chain[]): Readonly<Record<string, string>> {
  return Object.fromEntries(
    chains.flatMap((chain) =>
      chain.items.map(({ level, art }) => [itemFrameName(itemKey(chain, level)), art]),
    ),
  );
}

/**
 * Returns the name of an item's frame in the atlas, such as "tree/item_tree_1" for "item_tree_1".
 */
export const itemFrameName = (iconRes: string): string => `${iconRes.split('_')[1]}/${iconRes}`;

/** Draws the pictures for the atlas of a board's items. */
export function itemPictures(chains: readonly Chain[]): Pictures {
  return Object.fromEntries(
    Object.entries(itemArtByFrame(chains)).map(([frame, art]) => [frame, itemPicture(art)]),
  );
}
