import sharp from 'sharp';
import type { Picture } from '../../../content/art/picture';
import type { PictureData } from '../../../src/engine/assets/format';
import { rasterise } from '../pictures/rasterise';
import type { Maker } from './made';

/**
 * Pixels per design unit. Pictures outside atlases are large and soft, so they need fewer pixels
 * than icons.
 */
const scale = 1.25;

export const make: Maker<Picture> = async (picture) => {
  const bytes = await sharp(await rasterise(picture, scale))
    .webp({ quality: 84, effort: 6 })
    .toBuffer();
  const data: PictureData = { scale, ...(picture.slice && { slice: picture.slice }) };
  return { data, files: [{ ending: '.webp', bytes }] };
};
