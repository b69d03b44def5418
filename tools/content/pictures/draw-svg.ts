/*
 * Renders an SVG with resvg, averages blocks of pixels down to the wanted size and turns
 * premultiplied colours into plain ones. Averaging has to come first: premultiplied colours
 * already carry the weight of their alpha, so transparent pixels don't tint an edge.
 */
import { Resvg } from '@resvg/resvg-js';

export interface DrawJob {
  readonly svg: string;
  /**
   * How many times larger the drawing is than the wanted picture. The drawing is scaled down
   * afterwards, which makes its edges smoother.
   */
  readonly oversampling: number;
}

export interface Drawn {
  readonly width: number;
  readonly height: number;
  /** RGBA. The colours aren't multiplied by alpha. */
  readonly pixels: Uint8Array;
}

export function drawSvg({ svg, oversampling }: DrawJob): Drawn {
  const { width, height, pixels } = new Resvg(svg, { font: { loadSystemFonts: false } }).render();
  // Both branches give a new array, which `divideByAlpha` may then change in place.
  const small =
    oversampling > 1 ? scaleDown(pixels, width, height, oversampling) : new Uint8Array(pixels);
  divideByAlpha(small);
  return { width: width / oversampling, height: height / oversampling, pixels: small };
}

/**
 * Width and height must be multiples of `by`, because blocks aren't clipped at the edges.
 */
function scaleDown(source: Uint8Array, width: number, height: number, by: number): Uint8Array {
  const target = new Uint8Array((width * height * 4) / (by * by));
  let at = 0;
  for (let top = 0; top < height; top += by) {
    for (let left = 0; left < width; left += by) {
      for (let channel = 0; channel < 4; channel++) {
        let sum = 0;
        for (let y = top; y < top + by; y++) {
          const row = (y * width + left) * 4 + channel;
          for (let x = 0; x < by; x++) sum += source[row + x * 4]!;
        }
        target[at++] = Math.round(sum / (by * by));
      }
    }
  }
  return target;
}

function divideByAlpha(pixels: Uint8Array): void {
  for (let at = 0; at < pixels.length; at += 4) {
    const alpha = pixels[at + 3]!;
    if (alpha === 0 || alpha === 255) continue;
    for (let channel = at; channel < at + 3; channel++) {
      // With alpha 128, a stored 64 becomes 127.5, rounded to 128. Without the limit, a result
      // above 255 would wrap around.
      pixels[channel] = Math.min(255, Math.round((pixels[channel]! * 255) / alpha));
    }
  }
}
