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
  shortNumber,
  vertical,
} from '../svg';

/*
 * All furniture is shaded in the same way: thick and soft, with light from the upper left. Surfaces
 * that face away from the light get the deep shade of their own colour, never grey.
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
  /** How far light and shade reach inwards from the outline. */
  readonly reach?: number;
  readonly shine?: number;
  readonly shade?: number;
}

/** Draws a thick body with this outline. */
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
  const shifted = (by: number) => ({
    transform: `translate(${shortNumber(by * 0.55)} ${shortNumber(by)})`,
  });
  return (
    shape(path, face) +
    clipped(
      path,
      blurred(soften(reach * 0.5), shade, line(path, deep, reach * 1.3, shifted(-reach * 0.45))),
      blurred(soften(reach * 0.3), shine, line(path, colors.white, reach, shifted(reach * 0.3))),
    )
  );
}

/** Rounds the strength of a blur, so that a picture needs only a few different filters. */
const soften = (deviation: number): number => Math.max(1, Math.round(deviation * 2) / 2);

/**
 * Draws a box with soft shading. `radius` can also be a list with the radius of each corner,
 * clockwise from the upper left.
 */
export const softBox = (area: Box, radius: Corners, color: Tone, relief?: Relief): string =>
  softShape(roundedPath(area, radius), color, relief);

export type Corners = number | readonly [number, number, number, number];

export function roundedPath({ x, y, width, height }: Box, corners: Corners): string {
  const most = Math.min(width, height) / 2;
  const [a, b, c, d] = (
    typeof corners === 'number' ? [corners, corners, corners, corners] : corners
  ).map((radius) => shortNumber(Math.min(radius, typeof corners === 'number' ? most : radius)));
  const [left, top, right, foot] = [x, y, x + width, y + height].map(shortNumber);
  return (
    `M${left} ${Number(top) + Number(a)}a${a} ${a} 0 0 1 ${a}-${a}` +
    `H${Number(right) - Number(b)}a${b} ${b} 0 0 1 ${b} ${b}` +
    `V${Number(foot) - Number(c)}a${c} ${c} 0 0 1-${c} ${c}` +
    `H${Number(left) + Number(d)}a${d} ${d} 0 0 1-${d}-${d}Z`
  );
}

export function ovalPath(x: number, y: number, rx: number, ry: number): string {
  const [wide, high] = [shortNumber(rx), shortNumber(ry)];
  return `M${shortNumber(x - rx)} ${shortNumber(y)}a${wide} ${high} 0 1 1 ${shortNumber(2 * rx)} 0a${wide} ${high} 0 1 1-${shortNumber(2 * rx)} 0Z`;
}

/**
 * Returns the outline of stuffed cloth. `puff` is how far the sides bulge outwards, as a share of
 * the size. With a negative value, the sides curve inwards, and the corners stick out.
 */
export function cushionPath({ x, y, width, height }: Box, puff = 0.04): string {
  const [right, foot] = [x + width, y + height];
  const [px, py] = [width * puff, height * puff];
  const r = Math.min(width, height) * 0.16;
  const p = (a: number, b: number) => `${shortNumber(a)} ${shortNumber(b)}`;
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

/** Draws the oval shadow on which a thing stands. */
export const contactShadow = (x: number, y: number, width: number, height = width * 0.13): string =>
  oval(x, y, width / 2, height / 2, contact);

/**
 * Draws a soft, dark line where two bodies touch. All commands in `path` must be capital letters.
 */
export function crease(path: string, width: number, opacity = 0.35, color = '#5B2450'): string {
  const blur = soften(width * 0.45);
  // A straight line has no width or no height, so the filter's region can't be derived from its
  // size.
  const { x, y, ...size } = inset(boundsOf(path), -width / 2 - blur * 3);
  const id = `soft${[x, y, size.width, size.height, blur].map(Math.round).join('_')}`;
  const region = `x="${shortNumber(x)}" y="${shortNumber(y)}" width="${shortNumber(size.width)}" height="${shortNumber(size.height)}"`;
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

/**
 * Draws the shadow that one body casts on the body right below it. The shadow is visible only
 * inside `path`.
 */
export const castShade = (path: string, area: Box, opacity = 0.3, blur = 6): string =>
  clipped(path, blurred(blur, opacity, rounded(area, 10, '#4B2149')));

/** Draws an icon of the package with its shadow. `foot` is the y coordinate on which it stands. */
export function standingIcon(
  name: string,
  x: number,
  foot: number,
  size: number,
  options: IconOptions & { readonly shadow?: number; readonly sunk?: number } = {},
): string {
  // Icons are moved down a little, because most of them have an empty border at the bottom.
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

/**
 * Returns a tone that is shifted towards its deep shade, or towards white if `share` is negative.
 */
export const shiftTone = ({ light, base, deep }: Tone, share: number): Tone =>
  share < 0
    ? tone(
        mixColors(light, '#FFFFFF', -share),
        mixColors(base, light, -share),
        mixColors(deep, base, -share),
      )
    : tone(mixColors(light, base, share), mixColors(base, deep, share), deep);
