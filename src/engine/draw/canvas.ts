import {
  type ICanvas,
  type ICanvasRenderingContext2D,
  ImageSource,
  type Texture,
  type TextureSource,
} from 'pixi.js';

/** `scale` is pixels for each design unit. The size stays the image's own, free of rounding. */
export function createTextureSource(image: unknown, scale: number): TextureSource {
  // A source keeps its options for good, and so would keep an image that was among them.
  const source = new ImageSource({ resolution: scale });
  source.resource = image as ImageSource['resource'];
  source.update();
  return source;
}

/** PixiJS fails on a destroyed source that is still shown; one without pixels is only clear. */
export function freePixels(source: TextureSource): void {
  source.unload();
  source.resource = null;
  source.uploadMethodId = NO_PIXELS;
  // PixiJS binds it until it next sorts the screen, and so makes its texture once more.
  source.pixelWidth = source.pixelHeight = 1;
  source.autoGarbageCollect = true;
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
