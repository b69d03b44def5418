import { DOMAdapter, type ICanvas, Texture } from 'pixi.js';
import { drawTexture } from './canvas';
import { makePage } from './page';

/**
 * Number of times that the picture is drawn over itself. Six are enough to make all but the
 * faintest shadows opaque.
 */
const LAYERS = 6;

/**
 * Returns a copy of a picture without its colours. It is made only once, on a canvas of its own, so
 * it costs nothing per frame and looks the same in every host. It can also be drawn in the same
 * call as the original.
 */
export function greyCopy(texture: Texture): Texture {
  const { source, frame, orig, trim } = texture;
  const scale = source.resolution;
  const width = Math.ceil(frame.width * scale);
  const height = Math.ceil(frame.height * scale);
  const canvas = DOMAdapter.get().createCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context || !source.resource) return texture;
  const plain = new Texture({ source, frame });
  const drawPlain = () => drawTexture(context, plain, 0, 0, width, height);
  const drawItself = () => context.drawImage(canvas as ICanvas, 0, 0);
  const cover = (color: string) => {
    context.fillStyle = color;
    context.fillRect(0, 0, width, height);
  };

  // Has the same result as `greyOutRgb`, but uses blending, because browsers that protect against
  // tracking don't let code read pixels. Blending is only right for opaque colours. So the edges
  // are made opaque first, and get their transparency back at the end.
  drawPlain();
  for (let layer = 0; layer < LAYERS; layer++) drawItself();
  context.globalCompositeOperation = 'saturation';
  cover('#000');
  context.globalCompositeOperation = 'screen';
  context.globalAlpha = 0.7;
  drawItself();
  context.globalAlpha = 1;
  context.globalCompositeOperation = 'soft-light';
  cover('#8a6b8a');
  context.globalCompositeOperation = 'destination-in';
  drawPlain();
  return new Texture({ source: makePage({ resource: canvas, width, height }, scale), orig, trim });
}
