import { DOMAdapter, type ICanvas, type TextureSource } from 'pixi.js';
import type { DecodedImage } from '../host/host';
import { stage } from '../stage';
import { createTextureSource, freePixels } from './canvas';
import { isCoarse, trackPage, untrackPage } from './texture-budget';

interface Original {
  readonly image: DecodedImage;
  readonly scale: number;
  /** How often the image that is shown was halved. */
  halvings: number;
}

const originals = new Map<TextureSource, Original>();

/**
 * The pixels that frames are cut from. The graphics chip looks at four pixels of a picture for each
 * one on the screen, so that a picture much finer than the screen gets ragged edges: in small
 * windows a page is shown at half its size or less. `scale` is pixels for each design unit.
 */
export function makePage(image: DecodedImage, scale: number): TextureSource {
  const halvings = halvingsFor(image, scale);
  const source = createTextureSource(halved(image, halvings), scale / 2 ** halvings);
  originals.set(source, { image, scale, halvings });
  trackPage(source, () => updateResolution(source));
  return source;
}

export function releasePage(source: TextureSource): void {
  originals.delete(source);
  untrackPage(source);
  freePixels(source);
}

stage.on('resize', () => {
  for (const source of originals.keys()) updateResolution(source);
});

function updateResolution(source: TextureSource): void {
  const original = originals.get(source);
  if (!original) return;
  const { image, scale } = original;
  const halvings = halvingsFor(image, scale) + (isCoarse(source) ? 1 : 0);
  if (halvings === original.halvings) return;
  original.halvings = halvings;
  // It comes back when it is drawn: all at once would be far more than the budget.
  source.unload();
  source.resource = halved(image, halvings);
  source.resolution = scale / 2 ** halvings;
  source.update();
}

/**
 * What is left is never coarser than the screen, with some room for pictures that are enlarged, unless
 * the graphics chip takes no more. Browsers that guard against tracking say so of the best.
 */
function halvingsFor({ width, height }: DecodedImage, scale: number): number {
  const forScreen = Math.floor(Math.log2(scale / (stage.density * ROOM)));
  const forChip = Math.ceil(Math.log2(Math.max(width, height) / stage.chip.longestSide));
  return Math.max(0, forScreen, forChip);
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
