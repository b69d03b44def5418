import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';
import sharp from 'sharp';
import type { Pictures } from '../../../content/art/picture';
import type { AtlasData, FrameData } from '../../../src/engine/assets/format';
import { kept, keyOf } from './kept';
import { type Cut, cutClearBorders, Page } from './pixels';
import { rasterise } from './rasterise';

export interface AtlasOptions {
  /** Pixels for each design unit. */
  readonly scale?: number;
  /** Of the WebP pages, 1 to 100. */
  readonly quality?: number;
}

export interface PackedAtlas {
  readonly data: AtlasData;
  /** WebP files. */
  readonly pages: readonly Uint8Array[];
}

const largestPage = 2048;
/** Between two pictures, so that neither shows at the other's edge when it is scaled. */
const padding = 2;
/** Raised when the same pictures give other pages than before. */
const version = 1;

/** Draws all pictures and puts them on as few pages as hold them. Same pictures, same bytes. */
export async function packAtlas(
  pictures: Pictures,
  { scale = 2, quality = 90 }: AtlasOptions = {},
): Promise<PackedAtlas> {
  const key = keyOf(version, JSON.stringify(pictures), scale, quality);
  let made: PackedAtlas | null = null;
  const make = async () => {
    made ??= await drawAtlas(pictures, scale, quality);
    return made;
  };
  const text = await kept(`atlases/${key}.json`, async () => {
    const { data, pages } = await make();
    return Buffer.from(JSON.stringify({ data, pages: pages.length }));
  });
  const { data, pages } = JSON.parse(Buffer.from(text).toString()) as {
    data: AtlasData;
    pages: number;
  };
  return {
    data,
    pages: await Promise.all(
      Array.from({ length: pages }, (_, index) =>
        kept(`atlases/${key}-${index}.webp`, async () => (await make()).pages[index]!),
      ),
    ),
  };
}

interface Placed extends Cut {
  readonly name: string;
  x: number;
  y: number;
}

async function drawAtlas(pictures: Pictures, scale: number, quality: number): Promise<PackedAtlas> {
  const cuts = await Promise.all(
    Object.entries(pictures).map(async ([name, picture]): Promise<Placed> => {
      const png = await rasterise(picture, scale);
      const { data, info } = await sharp(png).raw().toBuffer({ resolveWithObject: true });
      const whole = { left: 0, top: 0, width: info.width, height: info.height, pixels: data };
      // Stretched pictures keep their borders, which `slice` is measured on.
      return { name, x: 0, y: 0, ...(picture.slice ? whole : cutClearBorders(whole)) };
    }),
  );
  const packer = new MaxRectsPacker<Placed>(largestPage, largestPage, padding, {
    smart: true,
    pot: false,
    square: false,
    border: padding,
  });
  packer.addArray(cuts.sort((a, b) => (a.name < b.name ? -1 : 1)));

  const frames: Record<string, FrameData> = {};
  const pages = packer.bins.map((bin, number) => {
    const page = new Page(bin.width, bin.height);
    for (const cut of bin.rects) {
      page.put(cut, cut.x, cut.y);
      frames[cut.name] = frameOf(pictures, cut, number, scale);
    }
    return page;
  });
  return {
    data: { scale, frames: sorted(frames) },
    pages: await Promise.all(
      pages.map(({ pixels, width, height }) =>
        sharp(pixels, { raw: { width, height, channels: 4 } })
          .webp({ quality, alphaQuality: 100, smartSubsample: true, effort: 4 })
          .toBuffer(),
      ),
    ),
  };
}

function frameOf(pictures: Pictures, cut: Placed, page: number, scale: number): FrameData {
  const picture = pictures[cut.name]!;
  const [left, top, right, bottom] = picture.overhang ?? [0, 0, 0, 0];
  const width = Math.round(picture.width * scale);
  const height = Math.round(picture.height * scale);
  const x = cut.left - Math.round(left * scale);
  const y = cut.top - Math.round(top * scale);
  const { slice } = picture;
  return {
    page,
    x: cut.x,
    y: cut.y,
    width: cut.width,
    height: cut.height,
    ...(x === 0 && y === 0 && width === cut.width && height === cut.height
      ? {}
      : { trim: [x, y, width, height] }),
    ...(slice && {
      slice: [slice[0] + left, slice[1] + top, slice[2] + right, slice[3] + bottom],
    }),
  };
}

function sorted<T>(record: Record<string, T>): Record<string, T> {
  return Object.fromEntries(Object.entries(record).sort(([a], [b]) => (a < b ? -1 : 1)));
}
