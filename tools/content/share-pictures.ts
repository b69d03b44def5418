import { mkdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import sharp from 'sharp';
import { sharePictures } from '../../content/art/share-pictures';
import { cached, cacheKey } from './cache';
import { shareFolder } from './paths';
import { rasterise } from './pictures/rasterise';

/** Pixels per design unit, so that a card in a chat is 500 pixels wide. */
const scale = 2 / 3;

/**
 * Writes the pictures for messages that players share. They belong to no bundle, because the chat
 * app of the recipient loads them by their address.
 */
export async function writeSharePictures(): Promise<void> {
  await Promise.all(
    Object.entries(sharePictures).map(async ([name, picture]) => {
      const key = cacheKey(name, JSON.stringify(picture), scale);
      const bytes = await cached(`share/${key}`, async () => {
        const drawn = sharp(await rasterise(picture, scale)).flatten({ background: '#fff' });
        return (name.endsWith('.png') ? drawn.png({ palette: true }) : drawn.jpeg()).toBuffer();
      });
      const file = `${shareFolder}/${name}`;
      await mkdir(dirname(file), { recursive: true });
      await writeFile(file, bytes);
    }),
  );
}
