/** "#RRGGBB", or "#RRGGBBAA" with opacity. */
export type Color = `#${string}`;

interface ColorParts {
  /** 0xRRGGBB. */
  readonly rgb: number;
  /** 0 to 1. */
  readonly alpha: number;
}

const known = new Map<string, ColorParts>();

/**
 * Returns white for a text that isn't a colour, because a wrong table row must not stop the game.
 */
export function colorParts(color: string): ColorParts {
  let parts = known.get(color);
  if (!parts) {
    parts = parse(color);
    // Tweens can pass through any number of colours, so the cache needs a limit.
    if (known.size > 1000) known.clear();
    known.set(color, parts);
  }
  return parts;
}

function parse(color: string): ColorParts {
  const match = /^#?([0-9a-f]{6})([0-9a-f]{2})?$/i.exec(color);
  if (!match) return { rgb: 0xffffff, alpha: 1 };
  return {
    rgb: Number.parseInt(match[1] as string, 16),
    alpha: match[2] ? Number.parseInt(match[2], 16) / 255 : 1,
  };
}

/**
 * Returns the colour for something that is disabled or locked. It keeps only the brightness, a
 * little paler and with a touch of lilac, so that it attracts less attention than usable things.
 * Parameters are from 0 to 255, and the result is 0xRRGGBB.
 */
export function greyOutRgb(red: number, green: number, blue: number): number {
  const light = (0.3 * red + 0.59 * green + 0.11 * blue) / 255;
  const pale = light + 0.7 * light * (1 - light);
  const lilac = 20 * pale * (1 - pale);
  const warm = Math.round(255 * pale + lilac);
  return (warm << 16) | (Math.round(255 * pale - 2 * lilac) << 8) | warm;
}

export function greyOut(color: string): Color {
  const { rgb, alpha } = colorParts(color);
  const hex = (value: number, digits: number): string => value.toString(16).padStart(digits, '0');
  const grey = greyOutRgb(rgb >> 16, (rgb >> 8) & 255, rgb & 255);
  return `#${hex(grey, 6)}${hex(Math.round(alpha * 255), 2)}`;
}
