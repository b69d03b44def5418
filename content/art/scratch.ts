/*
 * Draws the art of the scratch card event: a scene, a hall, the card, and the foil and papers of
 * its fields. The small helpers return SVG strings or lists of them, which the exported constants
 * join or spread in painting order. Those constants are built once, when the module loads, so the
 * `const` helpers must stay above them.
 */
import { backdropSize, eventScene } from './event-scene';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import {
  at,
  box,
  clipped,
  disc,
  icon,
  inset,
  line,
  oval,
  polygon,
  radial,
  rounded,
  shape,
  vertical,
} from './svg';

const tints = [roles.honey, roles.rose, roles.jade, roles.sky, roles.grape] as const;
/**
 * Colours repeat after five, so index 7 gives jade. The fallback also catches a negative index,
 * which finds no entry.
 */
const tint = (index: number) => tints[index % tints.length] ?? roles.honey;

const wash = (top: string, foot: string) =>
  vertical([
    [0, top],
    [1, foot],
  ]);

/**
 * The star reaches 10 from its centre, so `size` is a scale: 3.2 makes it 64 across.
 */
const sparkle = (x: number, y: number, size: number, color: string, opacity = 1): string =>
  at(x, y, shape('M0-10Q2-2 10 0Q2 2 0 10Q-2 2-10 0Q-2-2 0-10z', color, { opacity }), 0, size);

/** Draws a cone of coloured light that falls from a mirror ball. */
const beam = (x: number, y: number, turn: number, length: number, color: string): string => {
  const fading = vertical([
    [0, color, 0.6],
    [1, color, 0],
  ]);
  // A beam of length 400 widens from 12 at the ball to 104 at its end.
  const spread = length * 0.13;
  return at(x, y, shape(`M-6 0H6L${spread} ${length}H${-spread}z`, fading), turn);
};

/** Draws pennants on a string that sags between two points of the same height. */
function bunting(left: number, width: number, y: number, count: number): string {
  // A quadratic curve drops half as far as its control point, hence `2 * sag` in the string. The
  // flags use the same parabola, `4 * sag * way * (1 - way)`, so they stay on the string if `sag`
  // changes.
  const sag = width * 0.14;
  const flags = Array.from({ length: count }, (_, index) => {
    const way = (index + 0.5) / count;
    const flag = shape('M-17 0H17L2 36Q0 39-2 36z', tint(index).light);
    // Flags tilt with the slope of the string. Of six, the first has `way` 1/12 and turns by
    // 23.3°, the last by -23.3°.
    return at(left + way * width, y + 4 * sag * way * (1 - way), flag, (0.5 - way) * 56);
  });
  return line(`M${left} ${y}q${width / 2} ${2 * sag} ${width} 0`, colors.white, 4) + flags.join('');
}

/**
 * Draws the reflections of the mirror ball. They are spread by the golden ratio, so that they form
 * no rows.
 */
const glints = (width: number, height: number, count: number): string[] =>
  Array.from({ length: count }, (_, index) => {
    // Only the fraction counts: index 2 gives 1.236, so 23.6% of the width. The height grows
    // evenly with the index.
    const x = ((index * 0.618) % 1) * width;
    const y = ((index + 0.5) / count) * height;
    return index % 3 === 0
      ? sparkle(x, y, 0.7 + (index % 4) * 0.2, colors.white, 0.8)
      : disc(x, y, 3 + (index % 4), tint(index).light, { opacity: 0.6 });
  });

/** Draws the lit tiles of a dance floor, which converge towards the middle of the horizon. */
function danceFloor(width: number, top: number, rowHeight: number, rows: number): string[] {
  // Column 5 is the fixed middle. Each row is wider by 22% of the first, so the lower tiles run
  // past both sides of the picture.
  const corner = (column: number, row: number) =>
    [width / 2 + (column - 5) * (width / 10) * (1 + row * 0.22), top + row * rowHeight] as const;
  return Array.from({ length: rows * 10 }, (_, index) => {
    const [column, row] = [index % 10, Math.floor(index / 10)];
    const tile = polygon([
      corner(column, row),
      corner(column + 1, row),
      corner(column + 1, row + 1),
      corner(column, row + 1),
    ]);
    const seam = { stroke: colors.white, 'stroke-width': 3 };
    // Moving on by two colours per row gives touching tiles different tints, even diagonally.
    return shape(tile, tint(column + row * 2).light, seam);
  });
}

const turns = [-68, -42, -15, 15, 42, 68];

/**
 * The cord and the beams share x = 300 and must move together. Three floor rows of 30 from 250 end
 * exactly at the lower edge, 340.
 */
export const partyScene = eventScene(
  rounded(box(0, 0, 666, 340), 0, wash('#5A3FB8', '#D777C8')),
  ...turns.map((turn, index) => beam(300, 96, turn, 400, tint(index).light)),
  ...glints(666, 250, 36),
  bunting(-10, 270, 20, 6),
  bunting(406, 270, 20, 6),
  ...danceFloor(666, 250, 30, 3),
  line('M300 0V80', colors.white, 4),
);

/**
 * In `partyHall` the floor's five rows of 72 are as high as the cream veil over them, 360, so
 * change both together.
 */
const { width, height } = backdropSize;

/** Background of the main board during the scratch card event. */
export const partyHall = [
  rounded(box(0, 0, width, height), 0, wash('#B3A4F2', '#F3D9F3')),
  ...turns.map((turn, index) => beam(width / 2, 150, turn, 900, tint(index).light)),
  ...glints(width, 1400, 90),
  ...danceFloor(width, 1400, 72, 5),
  rounded(box(0, 1400, width, 360), 0, colors.cream, { opacity: 0.55 }),
  bunting(0, 450, 150, 9),
  bunting(450, 450, 150, 9),
  icon('mirror-ball', width / 2, 170, 130),
];

export const gridSize = { width: 144, height: 120 } as const;
const area = box(0, 0, gridSize.width, gridSize.height);
/**
 * Repeats the size in `gridSize` and the corner of 20 by hand, so it must follow them. It keeps
 * the slanted gloss inside the foil.
 */
const outline = 'M20 0H124Q144 0 144 20V100Q144 120 124 120H20Q0 120 0 100V20Q0 0 20 0z';

/** The silver foil that the player scratches off, with a star stamped into it. */
export const foil: Picture = {
  ...gridSize,
  svg: [
    rounded(area, 20, '#8E93CF'),
    rounded(inset(area, 0, 0, 0, 6), 20, wash('#E4E8FC', '#B4BCEE')),
    clipped(
      outline,
      line('M-10 96L84-10', colors.white, 26, { opacity: 0.4 }),
      line('M22 110L122-4', colors.white, 8, { opacity: 0.4 }),
    ),
    sparkle(72, 60, 3.2, colors.white, 0.9),
    sparkle(72, 57, 3.2, '#9BA2DE'),
    sparkle(112, 30, 1, colors.white),
    sparkle(32, 88, 0.8, '#9BA2DE'),
    oval(22, 15, 9, 4.5, colors.white, { opacity: 0.9 }),
  ].join(''),
};

/** The ground that appears under scratched foil. */
export const paper: Picture = {
  ...gridSize,
  svg: rounded(area, 20, colors.crust) + rounded(inset(area, 0, 5, 0, 0), 20, colors.creamFoot),
};

/**
 * Has the size and corners of `foil`, so the foil covers it fully. The corners lie 0.707 from the
 * centre, so the gradient reaches its full gold just there.
 */
export const goldPaper: Picture = {
  ...gridSize,
  svg: rounded(
    area,
    20,
    radial(
      [
        [0, '#FFFBE0'],
        [1, '#FFC93F'],
      ],
      0.5,
      0.5,
      0.7,
    ),
  ),
};

export const flake: Picture = {
  width: 16,
  height: 14,
  svg: shape('M1 5L9 0 16 6 6 14z', '#A9B0E8'),
};

export const cardSize = { width: 654, height: 562 } as const;
const card = box(0, 0, cardSize.width, cardSize.height);
/**
 * Dividing by `count - 1` puts a light on both ends, so `count` must be at least 2; 1 would give 0
 * / 0. On the card, 21 lights run from 40 to 614 in steps of 28.7. Odd counts start and end with
 * honey.
 */
const bulbs = (count: number, place: (way: number) => readonly [number, number]): string[] =>
  Array.from({ length: count }, (_, index) =>
    disc(...place(index / (count - 1)), 4.5, index % 2 ? colors.white : roles.honey.light),
  );

/** The whole scratch card, with a rim of little lights. */
export const scratchCard: Picture = {
  ...cardSize,
  svg: [
    rounded(card, 34, roles.rose.edge),
    rounded(inset(card, 0, 0, 0, 8), 34, wash(roles.rose.light, roles.rose.base)),
    rounded(inset(card, 20, 19, 20, 27), 24, colors.white),
    ...[10, 544].flatMap((y) => bulbs(21, (way) => [40 + way * 574, y])),
    ...[10, 644].flatMap((x) => bulbs(17, (way) => [x, 40 + way * 474])),
  ].join(''),
};
