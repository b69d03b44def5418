import sharp from 'sharp';
import type { Picture } from '../../../content/art/picture';
import { inWorker, WorkerEnded } from '../../run/workers';
import { cached, cacheKey } from '../cache';
import { hashCodeFolder } from '../code-hash';
import type { DrawJob, drawSvg } from './draw-svg';
import { readIconBody } from './icons';

/** Returns the picture, including its overhang, as a PNG with `scale` pixels per design unit. */
export async function rasterise(picture: Picture, scale: number): Promise<Uint8Array> {
  const [left, top, right, bottom] = picture.overhang ?? [0, 0, 0, 0];
  const width = picture.width + left + right;
  const height = picture.height + top + bottom;
  const source = picture.svg + (picture.cut ? JSON.stringify([picture.cut, wholeScale]) : '');
  const key = cacheKey(hashCodeFolder('pictures'), source, left, top, width, height, scale);
  return cached(`${key}.png`, async () => {
    const svg = await embedCutPicture(await embedIcons(picture.svg, scale), picture);
    return drawPng({
      svg: svgDocument(svg, [-left, -top, width, height], [width * scale, height * scale]),
      oversampling: 1,
    });
  });
}

/**
 * Scale at which a picture is drawn before pieces are cut out of it. All pieces use the same
 * drawing, whatever their own scale, so that the picture is drawn only once.
 */
const wholeScale = 1.5;
const wholes = new WeakMap<Picture, Promise<Uint8Array>>();

async function embedCutPicture(svg: string, { cut, width, height }: Picture) {
  if (!cut) return svg;
  const { from, area, blur } = cut;
  const whole = wholes.get(from) ?? rasterise(from, wholeScale);
  wholes.set(from, whole);
  const pixels = (length: number) => Math.floor(length * wholeScale);
  const piece = sharp(await whole)
    .extract({
      left: pixels(area.x),
      top: pixels(area.y),
      width: pixels(area.width),
      height: pixels(area.height),
    })
    .resize(pixels(width), pixels(height), { fit: 'fill' });
  const png = await (blur ? piece.blur(blur * wholeScale) : piece)
    .png({ compressionLevel: 1 })
    .toBuffer();
  return svg.replace('href="cut:"', `href="data:image/png;base64,${png.toString('base64')}"`);
}

/** Matches `<image href="icon:fox" width="80" …>`, which `icon()` in content/art/svg.ts writes. */
const iconImage = /href="icon:([^"]+)" width="([\d.]+)"/g;

/**
 * Replaces the icons in a drawing with pixels. Each icon is drawn separately at a larger size and
 * scaled down, because at its final size the icon's filters leave jagged edges. Inside a larger
 * drawing, some icons even abort the process.
 */
async function embedIcons(svg: string, scale: number): Promise<string> {
  const images = new Map<string, string>();
  await Promise.all(
    Array.from(svg.matchAll(iconImage), async ([text, name, width]) => {
      const png = await drawIcon(name!, Math.round(Number(width) * scale));
      const data = `data:image/png;base64,${Buffer.from(png).toString('base64')}`;
      images.set(text, `href="${data}" width="${width}"`);
    }),
  );
  return svg.replace(iconImage, (text) => images.get(text)!);
}

const iconOversampling = 3;

function drawIcon(name: string, size: number): Promise<Uint8Array> {
  return cached(`icons/${cacheKey(hashCodeFolder('pictures'), name, size)}.png`, async () =>
    drawPng({
      svg: svgDocument(
        await readIconBody(name),
        [0, 0, 32, 32],
        [size * iconOversampling, size * iconOversampling],
      ),
      oversampling: iconOversampling,
    }),
  );
}

function svgDocument(inside: string, viewBox: readonly number[], size: readonly [number, number]) {
  const [width, height] = size.map(Math.round);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox.join(' ')}" width="${width}" height="${height}" preserveAspectRatio="none">${inside}</svg>`;
}

const drawInWorker = inWorker<typeof drawSvg>(new URL('./draw-svg.ts', import.meta.url), 'drawSvg');

const ABORTED =
  'the renderer aborts on it. Look for a shape with a filter, clip, mask or opacity that is empty or lies outside the picture';

async function drawPng(job: DrawJob): Promise<Uint8Array> {
  const { width, height, pixels } = await drawInWorker(job).catch((error) => {
    throw error instanceof WorkerEnded ? new Error(ABORTED, { cause: error }) : error;
  });
  return sharp(pixels, { raw: { width, height, channels: 4 } })
    .png({ compressionLevel: 3 })
    .toBuffer();
}
