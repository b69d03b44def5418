import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';
import sharp from 'sharp';
import type { Picture, Pictures } from '../../../content/art/picture';
import type { AtlasData, FrameData } from '../../../src/engine/assets/format';
import { reasonOf } from '../faults';
import { type Cut, cropTransparentBorders, Page } from './pixels';
import { rasterise } from './rasterise';

export interface AtlasOptions {
  /**
   * Pixels per design unit. The sharpest phones show 1.56 pixels per unit. More pixels would only
   * take up memory, and make players wait longer at the first start.
   */
  readonly scale?: number;
  /** Quality of the WebP pages, from 1 to 100. */
  readonly quality?: number;
}

export interface PackedAtlas {
  readonly data: AtlasData;
  /** The pages as WebP files. */
  readonly pages: readonly Uint8Array[];
}

const largestPage = 2048;
/**
 * Pixels between two pictures, so that neither shows at the edge of the other, even if the page is
 * shrunk to half its size.
 */
const padding = 4;

interface Point {
  x: number;
  y: number;
}

interface Placed extends Cut, Point {
  readonly name: string;
}

/**
 * Draws all pictures and packs them onto as few pages as possible. The same pictures always give
 * the same bytes.
 */
export async function packAtlas(
  pictures: Pictures,
  { scale = 1.5, quality = 80 }: AtlasOptions = {},
): Promise<PackedAtlas> {
  const names = Object.keys(pictures).sort();
  // A picture with several names is packed only once.
  const first = new Map<string, string>();
  for (const name of names.toReversed()) first.set(JSON.stringify(pictures[name]), name);
  const twinOf = (name: string) => first.get(JSON.stringify(pictures[name]))!;

  const cuts = await Promise.all(
    [...first.values()].sort().map((name) => drawPicture(name, pictures[name]!, scale)),
  );
  const packer = new MaxRectsPacker<Placed>(largestPage, largestPage, padding, {
    smart: true,
    pot: false,
    square: false,
    border: padding,
  });
  packer.addArray(cuts);

  const placed = new Map<string, FrameData>();
  const pages = packer.bins.map((bin, number) => {
    const page = new Page(bin.width, bin.height);
    for (const cut of bin.rects) {
      page.placePicture(cut, cut.x, cut.y);
      placed.set(cut.name, describeFrame(pictures[cut.name]!, cut, number, scale));
    }
    return page;
  });
  const frames = Object.fromEntries(names.map((name) => [name, placed.get(twinOf(name))!]));
  return {
    data: { scale, frames },
    pages: await Promise.all(pages.map((page) => encodePage(page, quality))),
  };
}

/** Alpha below which a pixel's own colour is mostly rounding noise. */
const FAINT = 48;

/**
 * Encodes a page as WebP. Before that, transparent and faint pixels take the colour of their
 * surroundings. Nobody sees those pixels, but an edge from colour to black would make the file a
 * tenth larger and leave a dark fringe.
 */
async function encodePage({ pixels, width, height }: Page, quality: number): Promise<Uint8Array> {
  const format = { raw: { width, height, channels: 4 } } as const;
  const near = await sharp(pixels, format).blur(3).raw().toBuffer();
  for (let at = 0; at < pixels.length; at += 4) {
    const own = pixels[at + 3]! / FAINT;
    if (own >= 1) continue;
    for (let channel = at; channel < at + 3; channel++) {
      pixels[channel] = pixels[channel]! * own + near[channel]! * (1 - own);
    }
  }
  return sharp(pixels, format)
    .webp({ quality, alphaQuality: 77, smartSubsample: true, effort: 4 })
    .toBuffer();
}

async function drawPicture(name: string, picture: Picture, scale: number): Promise<Placed> {
  const png = await rasterise(picture, scale).catch((error) => {
    throw new Error(`"${name}" can't be drawn: ${reasonOf(error)}`, { cause: error });
  });
  const { data, info } = await sharp(png).raw().toBuffer({ resolveWithObject: true });
  const { width, height } = info;
  const whole = { left: 0, top: 0, width, height, pixels: data };
  // Stretched pictures keep their transparent borders, because `slice` is measured from the outer
  // edges.
  const cut = picture.slice ? whole : cropTransparentBorders(whole);
  if (Math.max(cut.width, cut.height) > largestPage - 2 * padding) {
    throw new Error(
      `"${name}" takes ${cut.width} × ${cut.height} pixels, but a page of an atlas has less room. Give it its own .picture.ts file`,
    );
  }
  return { name, x: 0, y: 0, ...cut };
}

function describeFrame(picture: Picture, cut: Cut & Point, page: number, scale: number): FrameData {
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
