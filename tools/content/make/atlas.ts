/*
 * Packs pictures into pages and returns the layout as data, with one WebP file per page.
 */
import type { Pictures } from '../../../content/art/picture';
import { packAtlas } from '../pictures/pack-atlas';
import type { Maker } from './made';

export const make: Maker<Pictures> = async (pictures) => {
  const { data, pages } = await packAtlas(pictures);
  return { data, files: pages.map((bytes) => ({ ending: '.webp', bytes })) };
};
