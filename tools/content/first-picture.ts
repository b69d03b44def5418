import { mkdirSync, writeFileSync } from 'node:fs';
import sharp from 'sharp';
import { loadingBackdrop } from '../../content/art/backdrop';
import { logo } from '../../content/art/logo';
import { npcs } from '../../content/art/npc';
import type { Picture } from '../../content/art/picture';
import {
  logoY,
  npcsAtStall,
  stallNpcPictures,
  stallPictures,
  stallSize,
  stallY,
} from '../../content/art/stall';
import { at, icon } from '../../content/art/svg';
import { cached, cacheKey } from './cache';
import { pageFolder } from './paths';
import { rasterise } from './pictures/rasterise';

/**
 * Pixels per design unit. A low resolution is enough, because players see the picture only for a
 * moment.
 */
const scale = 0.6;
const quality = 62;

/**
 * Writes a picture of the loading screen, which is embedded in the page. The page shows it until
 * the game can draw, so it has the same parts in the same places.
 */
export async function writePagePicture(): Promise<void> {
  const picture = loadingScreen();
  const name = `first/${cacheKey(picture.svg, scale, quality)}.webp`;
  const bytes = await cached(name, async () =>
    sharp(await rasterise(picture, scale))
      .flatten({ background: '#fff3dc' })
      .webp({ quality, effort: 6 })
      .toBuffer(),
  );
  mkdirSync(pageFolder, { recursive: true });
  writeFileSync(`${pageFolder}/first-picture.webp`, bytes);
}

function loadingScreen(): Picture {
  const { width, height, svg } = loadingBackdrop();
  const stall = (name: string) => stallPictures[`stall/${name}`]!.svg;
  const people = npcsAtStall.map(({ id, x, y, size }) => {
    const body = at(x - size / 2, y - size / 2, stallNpcPictures[`${id}/body`]!.svg);
    return body + icon(npcs[id].head, x, y, size);
  });
  const left = (width - stallSize.width) / 2;
  const top = (height - stallSize.height) / 2;
  const title = logo();
  return {
    width,
    height,
    svg: [
      svg,
      at(
        left,
        top - stallY,
        [stall('posts'), ...people, stall('counter'), stall('awning')].join(''),
      ),
      at((width - title.width) / 2, (height - title.height) / 2 - logoY, title.svg),
    ].join(''),
  };
}
