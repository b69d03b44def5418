/** "#RRGGBB", or "#RRGGBBAA" with opacity. */
export type Color = `#${string}`;

interface ColorParts {
  /** 0xRRGGBB. */
  readonly rgb: number;
  /** 0 to 1. */
  readonly alpha: number;
}

const known = new Map<string, ColorParts>();

/** What isn't a colour counts as white: a wrong table row must not stop the game. */
export function colorParts(color: string): ColorParts {
  let parts = known.get(color);
  if (!parts) {
    parts = parse(color);
    // Tweens can pass through any number of colours.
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

/** The colour without its hue, as bright as the eye takes it. */
export function greyOf(color: string): Color {
  const { rgb, alpha } = colorParts(color);
  const light = 0.3 * (rgb >> 16) + 0.59 * ((rgb >> 8) & 255) + 0.11 * (rgb & 255);
  const hex = (value: number): string => Math.round(value).toString(16).padStart(2, '0');
  return `#${hex(light).repeat(3)}${hex(alpha * 255)}`;
}
