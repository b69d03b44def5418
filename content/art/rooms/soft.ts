import { colors } from '../palette';
import {
  type Box,
  blurred,
  box,
  clipped,
  disc,
  group,
  type IconOptions,
  icon,
  inset,
  line,
  oval,
  radial,
  rounded,
  shape,
  short,
  vertical,
} from '../svg';

/*
 * The one way in which all furniture is shaded: thick and soft, light from the upper left, and what
 * turns away from it goes into the tone's own depth, never into grey.
 */

export interface Tone {
  readonly light: string;
  readonly base: string;
  readonly deep: string;
}

const tone = (light: string, base: string, deep: string): Tone => ({ light, base, deep });

export const tones = {
  rose: tone('#FFB1B4', '#F4808F', '#B83F66'),
  honey: tone('#FFE59A', '#FFC14F', '#D07A1E'),
  jade: tone('#A9EBD3', '#5CC9A7', '#1E866B'),
  sky: tone('#B5E2FB', '#6FB9EF', '#2F6FB6'),
  grape: tone('#DCCBFB', '#AE92EA', '#6845AE'),
  cream: tone('#FFFDF5', '#FBEBD3', '#C99B86'),
  white: tone('#FFFFFF', '#F6EFF4', '#B99BB6'),
  oak: tone('#F9D0A0', '#E3A56F', '#98583F'),
  walnut: tone('#D79B74', '#AE6D52', '#5F3040'),
  brass: tone('#FFEBAE', '#EDBB5C', '#9A5A32'),
  coral: tone('#FFC7A6', '#FB9276', '#BE4B4B'),
  leaf: tone('#B9EA8E', '#6CC06C', '#27795A'),
  pine: tone('#7FCF92', '#3FA06F', '#1B5F55'),
  blush: tone('#FFE6EE', '#FFB9D0', '#D9648F'),
  red: tone('#FF9A80', '#F2565A', '#A82446'),
  stone: tone('#FAF2EE', '#D9CBD2', '#86709A'),
  slate: tone('#A5A6D2', '#7474A8', '#3C3668'),
} as const satisfies Record<string, Tone>;

interface Relief {
  /** How far light and shade reach in from the border. */
  readonly reach?: number;
  readonly shine?: number;
  readonly shade?: number;
}

/** A thick body with this outline. */
export function softShape(path: string, { light, base, deep }: Tone, relief: Relief = {}): string {
  const { reach = 12, shine = 0.6, shade = 0.42 } = relief;
  const face = vertical(
    [
      [0, light],
      [0.5, base],
      [1, mixColors(base, deep, 0.28)],
    ],
    0.3,
  );
  const shifted = (by: number) => ({ transform: `translate(${short(by * 0.55)} ${short(by)})` });
  return (
    shape(path, face) +
    clipped(
      path,
      blurred(soften(reach * 0.5), shade, line(path, deep, reach * 1.3, shifted(-reach * 0.45))),
      blurred(soften(reach * 0.3), shine, line(path, colors.white, reach, shifted(reach * 0.3))),
    )
  );
}

/** Few different blurs, so that few filters stand in a picture. */
const soften = (deviation: number): number => Math.max(1, Math.round(deviation * 2) / 2);

/** A soft box; `radius` may name each corner, clockwise from the upper left. */
export const softBox = (area: Box, radius: Corners, color: Tone, relief?: Relief): string =>
  softShape(roundedPath(area, radius), color, relief);

export type Corners = number | readonly [number, number, number, number];

export function roundedPath({ x, y, width, height }: Box, corners: Corners): string {
  const most = Math.min(width, height) / 2;
  const [a, b, c, d] = (
    typeof corners === 'number' ? [corners, corners, corners, corners] : corners
  ).map((radius) => short(Math.min(radius, typeof corners === 'number' ? most : radius)));
  const [left, top, right, foot] = [x, y, x + width, y + height].map(short);
  return (
    `M${left} ${Number(top) + Number(a)}a${a} ${a} 0 0 1 ${a}-${a}` +
    `H${Number(right) - Number(b)}a${b} ${b} 0 0 1 ${b} ${b}` +
    `V${Number(foot) - Number(c)}a${c} ${c} 0 0 1-${c} ${c}` +
    `H${Number(left) + Number(d)}a${d} ${d} 0 0 1-${d}-${d}Z`
  );
}

export function ovalPath(x: number, y: number, rx: number, ry: number): string {
  const [wide, high] = [short(rx), short(ry)];
  return `M${short(x - rx)} ${short(y)}a${wide} ${high} 0 1 1 ${short(2 * rx)} 0a${wide} ${high} 0 1 1-${short(2 * rx)} 0Z`;
}

/** Stuffed cloth: the corners stand out and the sides are drawn in, or bulge where `puff` is high. */
export function cushionPath({ x, y, width, height }: Box, puff = 0.04): string {
  const [right, foot] = [x + width, y + height];
  const [px, py] = [width * puff, height * puff];
  const r = Math.min(width, height) * 0.16;
  const p = (a: number, b: number) => `${short(a)} ${short(b)}`;
  return (
    `M${p(x, y + r)}Q${p(x, y)} ${p(x + r, y)}Q${p(x + width / 2, y - py)} ${p(right - r, y)}` +
    `Q${p(right, y)} ${p(right, y + r)}Q${p(right + px, y + height / 2)} ${p(right, foot - r)}` +
    `Q${p(right, foot)} ${p(right - r, foot)}Q${p(x + width / 2, foot + py)} ${p(x + r, foot)}` +
    `Q${p(x, foot)} ${p(x, foot - r)}Q${p(x - px, y + height / 2)} ${p(x, y + r)}Z`
  );
}

const contact = radial([
  [0, '#4B2149', 0.5],
  [0.55, '#5B2A50', 0.3],
  [1, '#6B3557', 0],
]);

/** The oval shadow on which a thing stands. */
export const contactShadow = (x: number, y: number, width: number, height = width * 0.13): string =>
  oval(x, y, width / 2, height / 2, contact);

/** A soft line, dark where two bodies touch. `path` has capital letters only. */
export function crease(path: string, width: number, opacity = 0.35, color = '#5B2450'): string {
  const blur = soften(width * 0.45);
  // Straight lines have no height or no width, so the filter can't take its region from them.
  const { x, y, ...size } = inset(boundsOf(path), -width / 2 - blur * 3);
  const id = `soft${[x, y, size.width, size.height, blur].map(Math.round).join('_')}`;
  const region = `x="${short(x)}" y="${short(y)}" width="${short(size.width)}" height="${short(size.height)}"`;
  return (
    `<filter id="${id}" filterUnits="userSpaceOnUse" ${region} color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="${blur}"/></filter>` +
    group({ filter: `url(#${id})`, opacity }, line(path, color, width))
  );
}

function boundsOf(path: string): Box {
  const xs: number[] = [];
  const ys: number[] = [];
  for (const [, command, numbers = ''] of path.matchAll(/([A-Z])([^A-Z]*)/g)) {
    for (const [index, text] of (numbers.match(/-?[\d.]+/g) ?? []).entries()) {
      const upright = command === 'V' || (command !== 'H' && index % 2 === 1);
      (upright ? ys : xs).push(Number(text));
    }
  }
  const [left, top] = [Math.min(...xs), Math.min(...ys)];
  return box(left, top, Math.max(...xs) - left, Math.max(...ys) - top);
}

/** Shade that one body throws on what is right below it; shows inside `path` only. */
export const castShade = (path: string, area: Box, opacity = 0.3, blur = 6): string =>
  clipped(path, blurred(blur, opacity, rounded(area, 10, '#4B2149')));

/** A thing of the icon package that stands on `foot`, with its shadow. */
export function standingIcon(
  name: string,
  x: number,
  foot: number,
  size: number,
  options: IconOptions & { readonly shadow?: number; readonly sunk?: number } = {},
): string {
  // Most icons leave a little room below themselves.
  const { shadow = 0.8, sunk = 0.05, ...look } = options;
  return (
    (shadow > 0 ? contactShadow(x, foot, size * shadow, size * 0.17) : '') +
    icon(name, x, foot - size * (0.5 - sunk), size, look)
  );
}

const warm = radial([
  [0, '#FFF0B0', 0.85],
  [0.45, '#FFE391', 0.36],
  [1, '#FFD97A', 0],
]);

export const glow = (x: number, y: number, radius: number, opacity = 1): string =>
  disc(x, y, radius, warm, { opacity });

export function mixColors(from: string, to: string, share: number): string {
  const part = (color: string, shift: number) =>
    (Number.parseInt(color.slice(1), 16) >> shift) & 255;
  const sum = [16, 8, 0].reduce((color, shift) => {
    const value = part(from, shift) * (1 - share) + part(to, shift) * share;
    return color + Math.round(value) * 2 ** shift;
  }, 0);
  return `#${sum.toString(16).padStart(6, '0').toUpperCase()}`;
}

/** Another shade of a tone, towards white or towards its depth. */
export const shiftTone = ({ light, base, deep }: Tone, share: number): Tone =>
  share < 0
    ? tone(
        mixColors(light, '#FFFFFF', -share),
        mixColors(base, light, -share),
        mixColors(deep, base, -share),
      )
    : tone(mixColors(light, base, share), mixColors(base, deep, share), deep);
