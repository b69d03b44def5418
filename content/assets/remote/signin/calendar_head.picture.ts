/*
 * Draws the header picture as one SVG string. Sky, clouds, hills, flowers and sparks are painted
 * back to front inside a clipping outline, so shapes may run past the edges. The rings follow
 * outside the clip, because they begin 34 units above the top edge and would otherwise be cut off.
 */
import { blossom, spark } from '../../../art/effects';
import { colors, roles } from '../../../art/palette';
import type { Picture } from '../../../art/picture';
import { box, clipped, disc, icon, oval, rounded, vertical } from '../../../art/svg';

const width = 666;
const height = 230;
/**
 * Only the top corners are rounded, by 32; the bottom ones stay square.
 */
const outline = `M0 ${height}V32Q0 0 32 0H${width - 32}Q${width} 0 ${width} 32V${height}Z`;

const morning = vertical([
  [0, '#7FD0FF'],
  [0.7, '#CDF1FF'],
  [1, '#FFF6D6'],
]);

/**
 * The x is the middle of the flat base and y its top edge. At x = 40 the base starts at -12, so
 * the clip trims it.
 */
const cloud = (x: number, y: number): string =>
  rounded(box(x - 52, y, 104, 30), 15, colors.white) +
  disc(x - 14, y + 4, 22, colors.white) +
  disc(x + 18, y + 8, 16, colors.white);

/** One of the rings by which the calendar hangs. */
const ring = (x: number): string =>
  disc(x, 20, 12, roles.sky.edge, { opacity: 0.6 }) +
  rounded(box(x - 9, -34, 18, 58), 9, roles.honey.edge) +
  rounded(box(x - 9, -34, 18, 54), 9, roles.honey.light) +
  rounded(box(x - 5, -28, 5, 30), 2.5, colors.white, { opacity: 0.8 });

const flowers = [
  [232, 212],
  [318, 204],
  [420, 214],
  [512, 206],
] as const;

/** Picture at the top of the calendar: a meadow in the morning. */
export const calendarHead: Picture = {
  width,
  height,
  overhang: [0, 36, 0, 36],
  svg: [
    clipped(
      outline,
      rounded(box(0, 0, width, height), 0, morning),
      cloud(40, 62),
      cloud(622, 96),
      oval(560, 250, 260, 74, '#A6EBB4'),
      oval(190, 270, 380, 88, roles.jade.light),
      ...flowers.map(([x, y]) => blossom(x, y, 0.7, colors.white, roles.honey.base)),
      icon('tulip', 628, 196, 64, { turn: 8 }),
      icon('sunflower', 580, 204, 52, { turn: -8 }),
      spark(236, 62, 0.6),
      spark(560, 50, 0.45),
    ),
    ...[93, 213, 333, 453, 573].map(ring),
  ].join(''),
};
