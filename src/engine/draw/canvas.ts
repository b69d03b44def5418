import {
  DOMAdapter,
  type ICanvas,
  type ICanvasRenderingContext2D,
  ImageSource,
  Texture,
  type TextureSource,
} from 'pixi.js';
import { greyed } from './color';

/** `scale` is pixels for each design unit. The size stays the image's own, free of rounding. */
export const sourceOf = (image: unknown, scale: number): TextureSource =>
  new ImageSource({ resource: image as ImageSource['resource'], resolution: scale });

/** PixiJS fails on a destroyed source that is still shown; one without pixels is only clear. */
export function release(source: TextureSource): void {
  source.unload();
  source.resource = null;
  source.uploadMethodId = NO_PIXELS;
}

/** PixiJS fills the texture of such a source with nothing. */
export const NO_PIXELS = 'unknown';

/** Draws a picture on a canvas, stretched to that box; clear borders that were cut off count. */
export function drawTexture(
  context: ICanvasRenderingContext2D,
  { source, frame, orig, trim }: Texture,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  if (!source.resource) return;
  const scale = source.resolution;
  const stretchX = width / orig.width;
  const stretchY = height / orig.height;
  context.drawImage(
    source.resource as ICanvas,
    frame.x * scale,
    frame.y * scale,
    frame.width * scale,
    frame.height * scale,
    x + (trim?.x ?? 0) * stretchX,
    y + (trim?.y ?? 0) * stretchY,
    frame.width * stretchX,
    frame.height * stretchY,
  );
}

/**
 * A copy of a picture without its colours. It is made once on a canvas of its own, which costs
 * nothing per frame, looks the same in every host and lets both be drawn in one go.
 */
export function greyCopy(texture: Texture): Texture {
  const { source, frame, orig, trim } = texture;
  const scale = source.resolution;
  const width = Math.ceil(frame.width * scale);
  const height = Math.ceil(frame.height * scale);
  const canvas = DOMAdapter.get().createCanvas(width, height);
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context || !source.resource) return texture;
  drawTexture(context, new Texture({ source, frame }), 0, 0, width, height);
  const image = context.getImageData(0, 0, width, height);
  const { data } = image;
  for (let at = 0; at < data.length; at += 4) {
    const grey = greyed(data[at] as number, data[at + 1] as number, data[at + 2] as number);
    data[at] = grey >> 16;
    data[at + 1] = (grey >> 8) & 255;
    data[at + 2] = grey & 255;
  }
  context.putImageData(image, 0, 0);
  return new Texture({ source: sourceOf(canvas, scale), orig, trim });
}
