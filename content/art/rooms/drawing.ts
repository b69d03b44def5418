import { at, blurred, box, group, line, shape, shortNumber } from '../svg';
import { type Area, part } from './parts';
import type { Part } from './room-art';
import { type Corners, mixColors, ovalPath, softBox, softShape, type Tone } from './soft';

/**
 * A thing that is drawn round its own origin: the middle of its lower edge, or the point from which
 * it hangs.
 */
export interface Drawing {
  readonly area: Area;
  readonly svg: string;
}

export const drawing = (area: Area, ...shapes: readonly string[]): Drawing => ({
  area,
  svg: shapes.join(''),
});

/**
 * Makes a part of a room from a drawing, with the drawing's origin at `x`, `y`. The part turns and
 * grows round this point.
 */
export function placePart(
  name: string,
  { area: [left, top, width, height], svg }: Drawing,
  x: number,
  y: number,
  { scale = 1, ...more }: Partial<Part> & { readonly scale?: number } = {},
): Part {
  const area: Area = [x + left * scale, y + top * scale, width * scale, height * scale];
  return part(name, area, at(x, y, svg, 0, scale), { pivot: { x, y }, ...more });
}

/** Light and shade reach further into a thick body than into a thin one. */
const reliefOf = (thickness: number) => ({ reach: Math.round(Math.min(15, 3 + thickness * 0.14)) });

export const slab = (area: Area, radius: Corners, color: Tone): string =>
  softBox(box(...area), radius, color, reliefOf(Math.min(area[2], area[3])));

export const ball = (x: number, y: number, rx: number, ry: number, color: Tone): string =>
  softShape(ovalPath(x, y, rx, ry), color, reliefOf(2 * Math.min(rx, ry)));

/** Draws a pipe, a pole or a branch along the path. */
export function tube(path: string, { light, base, deep }: Tone, width: number): string {
  const towardsSun = (share: number) => ({
    transform: `translate(${shortNumber(-width * share)} ${shortNumber(-width * share)})`,
  });
  return (
    line(path, mixColors(base, deep, 0.6), width) +
    line(path, base, width * 0.72, towardsSun(0.08)) +
    line(path, light, width * 0.26, { ...towardsSun(0.17), opacity: 0.85 })
  );
}

/** Draws the shadow that a thing with this outline throws on the wall behind it. */
export const wallShadow = (path: string): string =>
  blurred(6, 0.3, shape(path, '#5B3A62', { transform: 'translate(2 10)' }));

/**
 * Returns the outline of a half circle on top of a box. `x`, `foot` is the middle of its lower
 * edge.
 */
export const archPath = (x: number, foot: number, width: number, height: number): string =>
  `M${x - width / 2} ${foot}v${width / 2 - height}a${width / 2} ${width / 2} 0 0 1 ${width} 0V${foot}Z`;

/** Returns the outline of an oval with a scalloped edge, for foam, bushes and treetops. */
export function scallopedOvalPath(
  x: number,
  y: number,
  rx: number,
  ry: number,
  puffs: number,
): string {
  const point = (step: number, out: number) => {
    const turn = (2 * Math.PI * (step + 0.3)) / puffs;
    return `${shortNumber(x + (rx + out) * Math.cos(turn))} ${shortNumber(y + (ry + out) * Math.sin(turn))}`;
  };
  const bulge = (1.25 * (rx + ry)) / puffs;
  const arcs = times(
    puffs,
    (step) => `C${point(step + 0.08, bulge)} ${point(step + 0.92, bulge)} ${point(step + 1, 0)}`,
  );
  return `M${point(0, 0)}${arcs}Z`;
}

export const times = (count: number, draw: (index: number) => string): string =>
  Array.from({ length: count }, (_, index) => draw(index)).join('');

/**
 * Draws `count` things that are spread evenly over an oval without forming rows, like the seeds of
 * a sunflower.
 */
export const scatter = (
  [x, y, rx, ry]: readonly [x: number, y: number, rx: number, ry: number],
  count: number,
  draw: (x: number, y: number, index: number) => string,
): string =>
  times(count, (index) => {
    const [far, turn] = [Math.sqrt((index + 0.5) / count), index * 2.39996];
    const [left, top] = [x + rx * far * Math.cos(turn), y + ry * far * Math.sin(turn)];
    return draw(Math.round(left), Math.round(top), index);
  });

/**
 * Draws the same thing at the left and at the right. `draw` gets -1 for the left and 1 for the
 * right.
 */
export const bothSides = (draw: (side: -1 | 1) => string): string => draw(-1) + draw(1);

export const withOpacity = (opacity: number, ...shapes: readonly string[]): string =>
  group({ opacity }, ...shapes);

/** Returns an entry of the list as if the list were repeated endlessly. */
export const cycle = <T>(list: readonly [T, ...T[]], index: number): T =>
  list[Math.abs(index) % list.length] ?? list[0];
