import { CanvasSource, DOMAdapter, type ICanvas, Texture } from 'pixi.js';

/**
 * A colourless copy of a picture. It is drawn once on a canvas of its own, which costs nothing per
 * frame, looks the same in every host and lets grey and coloured pictures be drawn in one go.
 */
export function greyCopy(texture: Texture): Texture {
  const { source, frame, orig, trim } = texture;
  if (!source.resource) return texture;
  const scale = source.resolution;
  const width = Math.ceil(frame.width * scale);
  const height = Math.ceil(frame.height * scale);
  const canvas = DOMAdapter.get().createCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context) return texture;
  const draw = (): void =>
    context.drawImage(
      source.resource as ICanvas,
      Math.round(frame.x * scale),
      Math.round(frame.y * scale),
      width,
      height,
      0,
      0,
      width,
      height,
    );
  draw();
  context.globalCompositeOperation = 'saturation';
  context.fillStyle = '#808080';
  context.fillRect(0, 0, width, height);
  // The fill covered the clear parts as well.
  context.globalCompositeOperation = 'destination-in';
  draw();
  return new Texture({
    source: new CanvasSource({ resource: canvas, resolution: scale }),
    orig,
    trim,
  });
}
