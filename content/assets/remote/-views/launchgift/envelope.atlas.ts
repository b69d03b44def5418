/*
 * Draws a red envelope as SVG: a back with the shadow and the raised flap, and a front pocket with
 * trim and flowers. The parts share one size, so a view can stack them without offsets.
 */
import { blossom } from '../../../../art/effects';
import { highlight, shadow, shadowOverhang } from '../../../../art/light';
import { roles } from '../../../../art/palette';
import type { Pictures } from '../../../../art/picture';
import { box, line, shape, vertical } from '../../../../art/svg';

const { rose, honey } = roles;
const size = { width: 580, height: 760 };
/**
 * Top edge of the pocket. The curve's control point is at y 490, but the curve itself sinks only
 * to 420, halfway between 350 and 490.
 */
const mouth = 'M0 350Q290 490 580 350';
/**
 * Closes the mouth into a pocket that ends at `foot`. Drawing it at 760 and then at 748 leaves a
 * rim of 12 in the edge colour.
 */
const pocket = (foot: number) =>
  `${mouth}V${foot - 48}Q580 ${foot} 532 ${foot}H48Q0 ${foot} 0 ${foot - 48}Z`;

const lacquer = vertical([
  [0, '#FF7286'],
  [1, '#E23A5C'],
]);

const flowers = [
  [62, 690, 1.1],
  [128, 716, 0.6],
  [44, 616, 0.55],
  [520, 694, 1],
  [540, 622, 0.6],
] as const;

/**
 * An open red envelope in two parts, so that the letter can be between them. Both parts go in the
 * same position.
 */
export const envelope: Pictures = {
  back: {
    ...size,
    overhang: shadowOverhang('window'),
    svg:
      shadow(box(0, 160, 580, 600), 48, 'window') +
      shape('M0 600V170Q0 140 26 124L250 10Q290 -8 330 10L554 124Q580 140 580 170V600Z', rose.edge),
  },
  front: {
    ...size,
    svg: [
      shape(pocket(760), rose.edge),
      shape(pocket(748), lacquer),
      line('M7 356Q290 492 573 356', honey.light, 14),
      highlight(24, 392, 1.4),
      ...flowers.map(([x, y, scale]) => blossom(x, y, scale, rose.light, honey.light)),
    ].join(''),
  },
};
