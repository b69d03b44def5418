import { blossom } from '../effects';
import { colors } from '../palette';
import {
  type Box,
  blurred,
  box,
  clipped,
  group,
  line,
  oval,
  radial,
  rounded,
  shape,
  shortNumber,
  vertical,
} from '../svg';
import { mixColors, roundedPath, softBox, type Tone, tones } from './soft';

/*
 * The whole area on which a room is drawn. Phones show its middle 750 units, and only wide screens
 * show the sides. The front of the floor is visible when the view zooms in on it.
 */
export const roomBounds: Box = box(-270, -90, 1290, 1900);
/** The y coordinate at which the wall meets the floor. */
export const floorLine = 1010;
const middle = 375;

export interface Wall {
  readonly upper: string;
  readonly lower: string;
}

type Motif = (x: number, y: number) => string;

export function wallpaper(area: Box, { upper, lower }: Wall, motif: Motif): string {
  const wall = box(area.x, area.y, area.width, floorLine - area.y);
  const paper = vertical([
    [0, upper],
    [1, lower],
  ]);
  const stripes: string[] = [];
  const motifs: string[] = [];
  for (const x of evenlySpacedXs(area, 62)) {
    stripes.push(rounded(box(x - 15, wall.y, 30, wall.height), 0, colors.white));
    for (let row = Math.ceil((area.y + 20) / 78); row * 78 < floorLine - 180; row++) {
      motifs.push(motif(x + (row % 2 ? 31 : 0), row * 78));
    }
  }
  return [
    rounded(wall, 0, paper),
    group({ opacity: 0.15 }, ...stripes),
    group({ opacity: 0.5 }, ...motifs),
  ].join('');
}

export const flowerMotif: Motif = (x, y) => blossom(x, y, 0.72, colors.white, '#FFF3C9');

/**
 * Returns the x coordinates of things that repeat at equal steps, from the room's middle to both
 * sides of the area.
 */
export function evenlySpacedXs({ x, width }: Box, step: number): number[] {
  const first = Math.ceil((x - middle) / step);
  const last = Math.floor((x + width - middle) / step);
  return Array.from({ length: last - first + 1 }, (_, index) => middle + (first + index) * step);
}

/** Draws wooden panels along the lower part of the wall. */
export function panelling(area: Box, top: number, color: Tone = tones.white): string {
  const { x, width } = area;
  const face = box(x, top, width, floorLine - top);
  const paint = vertical([
    [0, color.light],
    [1, mixColors(color.base, color.deep, 0.12)],
  ]);
  const panels = evenlySpacedXs(area, 124).map((at) => {
    const path = roundedPath(box(at - 50, top + 34, 100, face.height - 78), 12);
    return [
      shape(path, mixColors(color.base, color.deep, 0.1)),
      clipped(
        path,
        blurred(3, 0.4, line(path, color.deep, 9, { transform: 'translate(3 4)' })),
        blurred(2, 0.9, line(path, colors.white, 5, { transform: 'translate(-2 -3)' })),
      ),
    ].join('');
  });
  return [
    rounded(face, 0, paint),
    ...panels,
    blurred(5, 0.26, rounded(box(x, top + 8, width, 14), 0, '#6B3B63')),
    softBox(box(x - 20, top - 8, width + 40, 20), 8, color, { reach: 7, shade: 0.3 }),
    softBox(box(x - 20, floorLine - 28, width + 40, 32), 5, color, { reach: 8, shade: 0.3 }),
  ].join('');
}

/**
 * The vanishing point of the floor, which lies behind the wall. All lines of the floor run towards
 * it.
 */
const eye = { x: middle, y: floorLine - 640 };
const nearer = (y: number): number => (y - eye.y) / (floorLine - eye.y);

const wallShade = vertical([
  [0, '#6B2F55', 0.42],
  [0.35, '#6B2F55', 0.16],
  [1, '#6B2F55', 0],
]);

export const wallShadeOnFloor = ({ x, width }: Box): string =>
  rounded(box(x, floorLine, width, 70), 0, wallShade);

/** Draws floorboards that run towards the viewer. */
export function plankFloor(area: Box, color: Tone): string {
  const wide = 64;
  const foot = area.y + area.height;
  const xAt = (seam: number, y: number) => eye.x + seam * wide * nearer(y);
  const point = (seam: number, y: number) => `${shortNumber(xAt(seam, y))} ${shortNumber(y)}`;
  const inSight = (one: number, other: number) =>
    Math.max(one, other) > area.x && Math.min(one, other) < area.x + area.width;
  const parts: string[] = [];
  for (let seam = -14; seam < 14; seam++) {
    // In neighbouring rows, the boards end at different places and have different tints.
    let high = 60 + ((seam * 37 + 500) % 90);
    for (let from = floorLine, piece = 0; from < foot; from += high, high *= 1.5, piece++) {
      const to = Math.min(foot, from + high);
      if (!inSight(xAt(seam, to), xAt(seam + 1, to))) break;
      const tint = (seam * 7 + piece * 11 + 100) % 5;
      const board = `M${point(seam, from)}L${point(seam + 1, from)}L${point(seam + 1, to)}L${point(seam, to)}Z`;
      if (tint === 0) parts.push(shape(board, color.deep, { opacity: 0.08 }));
      if (tint === 1) parts.push(shape(board, colors.white, { opacity: 0.11 }));
      const end = `M${point(seam, to)}L${point(seam + 1, to)}`;
      const grain = `M${point(seam + 0.3, from + high * 0.2)}L${point(seam + 0.34, to - (to - from) * 0.2)}`;
      parts.push(
        line(end, color.deep, 2.5, { opacity: 0.34 }),
        line(grain, color.deep, 2, { opacity: 0.12 }),
      );
    }
    if (!inSight(xAt(seam, floorLine), xAt(seam, foot))) continue;
    const edge = `M${point(seam, floorLine)}L${point(seam, foot)}`;
    const light = `M${point(seam + 0.04, floorLine)}L${point(seam + 0.04, foot)}`;
    parts.push(
      line(edge, color.deep, 3, { opacity: 0.3 }),
      line(light, colors.white, 2, { opacity: 0.22 }),
    );
  }
  return floor(area, color, parts);
}

/** Draws square tiles in two colours, in rows that get larger towards the viewer. */
export function tiledFloor(area: Box, light: Tone, dark: Tone): string {
  const foot = area.y + area.height;
  const wide = 84;
  const parts: string[] = [];
  for (let from = floorLine, high = 34, row = 0; from < foot; from += high, high *= 1.2, row++) {
    const to = Math.min(from + high, foot);
    for (let column = -13; column < 13; column++) {
      const xs = [column, column + 1].flatMap((edge) =>
        [from, to].map((y) => eye.x + (edge - 0.5) * wide * nearer(y)),
      );
      const [a = 0, b = 0, c = 0, d = 0] = xs;
      if (Math.max(...xs) <= area.x || Math.min(...xs) >= area.x + area.width) continue;
      const even = (row + column) % 2 === 0;
      const tile = `M${shortNumber(a)} ${shortNumber(from)}L${shortNumber(c)} ${shortNumber(from)}L${shortNumber(d)} ${shortNumber(to)}L${shortNumber(b)} ${shortNumber(to)}Z`;
      if (!even) parts.push(shape(tile, dark.base));
      parts.push(line(tile, colors.white, 3, { opacity: 0.5 }));
      const gloss = `M${shortNumber(a + 7)} ${shortNumber(from + 4)}L${shortNumber(a + (c - a) * 0.55)} ${shortNumber(from + 4)}`;
      parts.push(line(gloss, colors.white, 3, { opacity: even ? 0.8 : 0.4 }));
    }
  }
  return floor(area, light, parts);
}

function floor(area: Box, color: Tone, parts: readonly string[]): string {
  const foot = area.y + area.height;
  const paint = vertical([
    [0, mixColors(color.base, color.deep, 0.14)],
    [0.35, color.base],
    [1, mixColors(color.light, color.base, 0.35)],
  ]);
  return [
    rounded(box(area.x, floorLine, area.width, foot - floorLine), 0, paint),
    clipped(`M${area.x} ${floorLine}h${area.width}V${foot}h${-area.width}Z`, ...parts),
    wallShadeOnFloor(area),
  ].join('');
}

const sunlight = radial([
  [0, '#FFF4C8', 0.75],
  [0.5, '#FFF0C0', 0.28],
  [1, '#FFF0C0', 0],
]);
const dusk = radial([
  [0, '#6B3B78', 0],
  [0.62, '#6B3B78', 0],
  [1, '#6B3B78', 0.16],
]);

/** Draws the light of one sun at the upper left, and soft shade in the corners far from it. */
export const daylight = (): string =>
  oval(120, 330, 620, 560, sunlight) + oval(middle, 700, 1050, 1240, dusk);
