import { DOMAdapter, type ICanvas, type TextureSource } from 'pixi.js';
import type { DecodedImage } from '../host/host';
import { stage } from '../stage';
import { createTextureSource, freeAndBlank } from './canvas';
import { isShownAtHalfSize, trackPage, untrackPage } from './texture-budget';

interface Original {
  readonly image: DecodedImage;
  readonly scale: number;
  /** How many times the size of the displayed image was halved. */
  halvings: number;
}

const originals = new Map<TextureSource, Original>();

/**
 * Creates a page, from which frames are cut. `scale` is the number of pixels in one design unit. In
 * small windows, the page is shown at half its size or less: for each pixel on the screen, the GPU
 * only looks at four pixels of a picture, so a picture that is much finer than the screen gets
 * ragged edges.
 */
export function makePage(image: DecodedImage, scale: number): TextureSource {
  const halvings = halvingsFor(image, scale);
  const source = createTextureSource(halved(image, halvings), scale / 2 ** halvings);
  originals.set(source, { image, scale, halvings });
  trackPage(source, () => updateResolution(source));
  return source;
}

export function freePage(source: TextureSource): void {
  originals.delete(source);
  untrackPage(source);
  freeAndBlank(source);
}

stage.on('resize', () => {
  for (const source of originals.keys()) updateResolution(source);
});

function updateResolution(source: TextureSource): void {
  const original = originals.get(source);
  if (!original) return;
  const { image, scale } = original;
  const halvings = halvingsFor(image, scale) + (isShownAtHalfSize(source) ? 1 : 0);
  if (halvings === original.halvings) return;
  original.halvings = halvings;
  // Unloads the page, so that it is uploaded again only when it is drawn. Uploading all pages at
  // once would take far more memory than the budget allows.
  source.unload();
  source.resource = halved(image, halvings);
  source.resolution = scale / 2 ** halvings;
  source.update();
}

/**
 * Returns how many times to halve an image. The result is at least as fine as the screen, with a
 * reserve for pictures that are enlarged. It is coarser only if the GPU allows no larger images:
 * browsers that protect against tracking report a low limit even for the best GPUs.
 */
function halvingsFor({ width, height }: DecodedImage, scale: number): number {
  const forScreen = Math.floor(Math.log2(scale / (stage.density * ROOM)));
  const forGpu = Math.ceil(Math.log2(Math.max(width, height) / stage.gpu.longestSide));
  return Math.max(0, forScreen, forGpu);
}

const ROOM = 1.25;

function halved({ resource, width, height }: DecodedImage, times: number): unknown {
  let image = resource as ICanvas;
  for (let time = 1; time <= times; time++) {
    const canvas = DOMAdapter.get().createCanvas(
      Math.ceil(width / 2 ** time),
      Math.ceil(height / 2 ** time),
    );
    const context = canvas.getContext('2d');
    if (!context) return image;
    context.scale(0.5, 0.5);
    context.drawImage(image, 0, 0);
    image = canvas;
  }
  return image;
}
