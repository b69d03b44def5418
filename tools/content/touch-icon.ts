import { mkdirSync, writeFileSync } from 'node:fs';
import sharp from 'sharp';
import { touchIcon } from '../../content/art/touch-icon';
import { cached, cacheKey } from './cache';
import { pageFolder } from './paths';
import { rasterise } from './pictures/rasterise';

/**
 * Writes the icon that phones show on their home screen. It is a PNG, because iPhones accept no
 * other format.
 */
export async function writeTouchIcon(): Promise<void> {
  const bytes = await cached(`touch-icon/${cacheKey(touchIcon.svg)}.png`, async () =>
    sharp(await rasterise(touchIcon, 1))
      .flatten()
      .png({ palette: true })
      .toBuffer(),
  );
  mkdirSync(pageFolder, { recursive: true });
  writeFileSync(`${pageFolder}/touch-icon.png`, bytes);
}
