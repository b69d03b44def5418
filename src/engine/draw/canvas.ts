import {
  type ICanvas,
  type ICanvasRenderingContext2D,
  ImageSource,
  type Texture,
  type TextureSource,
} from 'pixi.js';

/**
 * Creates a texture source from an image. `scale` is the number of pixels in one design unit. The
 * source has exactly the image's size, without rounding.
 */
export function createTextureSource(image: unknown, scale: number): TextureSource {
  // PixiJS keeps the options of a source forever, so an image that is passed as an option could
  // never be freed.
  const source = new ImageSource({ resolution: scale });
  source.resource = image as ImageSource['resource'];
  source.update();
  return source;
}

/**
 * Frees the pixels of a source that may still be shown. PixiJS fails if such a source is destroyed,
 * but one without pixels is only transparent.
 */
export function freeAndBlank(source: TextureSource): void {
  source.unload();
  source.resource = null;
  source.uploadMethodId = NO_PIXELS;
  // PixiJS still draws with this source until it next updates its list of what to draw, so it
  // creates a texture for it once more. With a single pixel, that costs almost nothing.
  source.pixelWidth = source.pixelHeight = 1;
  source.autoGarbageCollect = true;
}

/**
 * Name of an upload method that doesn't exist. PixiJS leaves the texture of a source with this
 * method empty.
 */
export const NO_PIXELS = 'unknown';

/**
 * Draws a picture on a canvas, stretched to this rectangle. If transparent borders were trimmed
 * from the picture, the rectangle includes them.
 */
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
