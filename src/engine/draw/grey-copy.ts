import { DOMAdapter, Texture } from 'pixi.js';
import { drawTexture } from './canvas';
import { greyed } from './color';
import { makePage } from './page';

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
  return new Texture({ source: makePage({ resource: canvas, width, height }, scale), orig, trim });
}
