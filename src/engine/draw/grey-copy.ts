import { DOMAdapter, type ICanvas, Texture } from 'pixi.js';
import { drawTexture } from './canvas';
import { makePage } from './page';

/** Enough to make all but the faintest shadows solid. */
const LAYERS = 6;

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
  const context = canvas.getContext('2d');
  if (!context || !source.resource) return texture;
  const plain = new Texture({ source, frame });
  const drawPlain = () => drawTexture(context, plain, 0, 0, width, height);
  const drawItself = () => context.drawImage(canvas as ICanvas, 0, 0);
  const cover = (color: string) => {
    context.fillStyle = color;
    context.fillRect(0, 0, width, height);
  };

  // The same as `greyed`, but by blending: browsers that guard against tracking let nobody read pixels.
  // It holds for solid colours only, so the edges become solid first and get their own alpha at last.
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
