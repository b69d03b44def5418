import { itemPicture } from '../art/items';
import type { Pictures } from '../art/picture';
import type { Chain } from './chain';
import { itemKey } from './item-rows';

/** How each item of these chains is drawn, by the frame under which the game looks for it. */
export function itemArtByFrame(chains: readonly Chain[]): Readonly<Record<string, string>> {
  return Object.fromEntries(
    chains.flatMap((chain) =>
      chain.items.map(({ level, art }) => [itemFrameName(itemKey(chain, level)), art]),
    ),
  );
}

/** Frames are grouped by the middle one of the three parts of a picture's name. */
export const itemFrameName = (iconRes: string): string => `${iconRes.split('_')[1]}/${iconRes}`;

/** The atlas of a board's items. */
export function itemPictures(chains: readonly Chain[]): Pictures {
  return Object.fromEntries(
    Object.entries(itemArtByFrame(chains)).map(([frame, art]) => [frame, itemPicture(art)]),
  );
}
