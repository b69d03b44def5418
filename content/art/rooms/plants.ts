/*
 * Draws plants out of a few repeated shapes, from treetops and bushes to potted plants and a
 * lotus. Some functions return bare SVG strings for the caller to place, while others wrap them in
 * a drawing with its own area around the origin. Pots stand on the origin, but the hanging plant
 * hangs from it. Later shapes cover earlier ones, so the order of the arguments decides which
 * stalks, leaves and petals are in front.
 */
import { leaf } from '../cell';
import { at, blurred, clipped, icon, line, oval, shape } from '../svg';
import {
  bothSides,
  cycle,
  type Drawing,
  drawing,
  scallopedOvalPath,
  scatter,
  slab,
  times,
  withOpacity,
} from './drawing';
import { contactShadow, softShape, type Tone, tones } from './soft';

/**
 * The centre of an oval and its two radii.
 */
export type Clump = readonly [x: number, y: number, rx: number, ry: number];

/** Draws a treetop or a bush from clumps of leaves, which are given from the back to the front. */
export const foliage = (clumps: readonly Clump[], color: Tone): string =>
  clumps
    .map(([x, y, rx, ry]) => {
      // Larger clumps get more scallops, so that these stay similar in size: radii of 60 and 44
      // give 6 + 104 / 26 = 10.
      const outline = scallopedOvalPath(x, y, rx, ry, Math.round(6 + (rx + ry) / 26));
      // The leaves are spread over a slightly smaller oval than the outline, and their number
      // grows with the clump: 60 * 44 / 330 = 8.
      const blades = scatter([x, y, rx * 0.9, ry * 0.86], (rx * ry) / 330, (left, top, index) => {
        // Light falls from the upper left, and height counts more than side. A leaf 10 to the
        // right and 10 above the centre gives 10 - 14 = -4 and is lit; one 10 to the left and 10
        // below gives 4 and is not.
        const isLit = left - x + (top - y) * 1.4 < 0;
        const blade = shape('M0 9C-7 3-6-5 0-10 6-5 7 3 0 9Z', isLit ? color.light : color.deep);
        return withOpacity(isLit ? 0.7 : 0.2, at(left, top, blade, 110 + ((index * 47) % 130)));
      });
      // Keeps a clump's leaves directly after its outline, so that the next clump covers both.
      return softShape(outline, color, { reach: 20, shine: 0.3, shade: 0.45 }) + blades;
    })
    .join('');

/** Draws a flower pot that stands on the origin. */
export function flowerPot(width: number, height: number, color: Tone): string {
  // Half the width at the rim and at the floor, so the pot narrows downwards: a width of 60 gives
  // 30 and 21.6.
  const [top, foot] = [width / 2, width * 0.36];
  // The lower corners are rounded over 8 units, so `foot` has to stay above 8, which means a width
  // of more than about 22. Otherwise the bottom edge would cross itself.
  const body = `M${-top} ${-height}H${top}L${foot + 2} -8Q${foot} 0 ${foot - 8} 0H${8 - foot}Q${-foot} 0 ${-foot - 2} -8Z`;
  return [
    contactShadow(0, 0, width * 1.3, width * 0.26),
    softShape(body, color, { reach: 10, shine: 0.8 }),
    clipped(body, line(`M${-top} ${-height * 0.4}H${top}`, '#FFFFFF', 6, { opacity: 0.55 })),
    slab([-top - 4, -height - 5, width + 8, 15], 7, color),
  ].join('');
}

/** A bucket of cut flowers, all of one kind. */
export const flowerBucket = (flower: string, color: Tone): Drawing =>
  drawing(
    [-48, -122, 96, 122],
    times(5, (index) => leaf(0, -44, 2.1, index * 30 - 60, index % 2 === 0)),
    icon(flower, 0, -92, 60),
    icon(flower, -23, -72, 54, { turn: -14 }),
    icon(flower, 23, -72, 54, { turn: 14 }),
    flowerPot(60, 48, color),
  );

/**
 * The stalk joins at the notch near the origin and the tip points up to -88, so turning the leaf
 * swings it around its stalk.
 */
const broadLeaf = (color: Tone): string => {
  const outline = 'M0 6C-24 22-50 0-44-32-40-58-16-78 0-88 16-78 40-58 44-32 50 0 24 22 0 6Z';
  const veins = 'M0 6V-76M0-8l-32-14M0-8l32-14M0-30l-28-18M0-30l28-18M0-50l-16-14M0-50l16-14';
  return softShape(outline, color, { reach: 11, shine: 0.4 }) + line(veins, color.light, 3);
};

/**
 * Position, turn and tone of each leaf, from back to front. The stalks in `bigPlant` end at the
 * same positions.
 */
const broadLeaves = [
  [-6, -176, -4, tones.pine],
  [-36, -138, -40, tones.leaf],
  [34, -146, 34, tones.leaf],
  [-26, -96, -74, tones.pine],
  [28, -98, 70, tones.pine],
  [2, -104, 6, tones.leaf],
] as const;

/**
 * Stalks come first, then leaves, then the pot. The stalks start at -60, behind a pot that is 70
 * high, so their lower ends stay hidden. `color` is that of the pot only.
 */
export const bigPlant = (color: Tone): Drawing =>
  drawing(
    [-96, -250, 192, 250],
    ...broadLeaves.map(([x, y]) => line(`M0-60Q0 ${y + 20} ${x} ${y}`, tones.pine.base, 6)),
    ...broadLeaves.map(([x, y, turn, tone]) => at(x, y, broadLeaf(tone), turn, 0.82)),
    flowerPot(88, 70, color),
  );

/**
 * Draws a shoot that hangs straight down from `x`, `y`, with leaves alternately at the left and at
 * the right.
 */
export const vine = (x: number, y: number, length: number, size = 1): string =>
  line(`M${x} ${y}v${length}`, tones.pine.base, 2.5) +
  times(Math.round(length / (13 * size)), (index) =>
    leaf(x, y + (index + 1) * 13 * size, size * 0.9, index % 2 ? 140 : 220, index % 3 === 0),
  );

/**
 * The vines come last because they hang over the front of the rim. The longest starts at 104 and
 * ends at 196, within the area, which reaches down to 218; a longer vine needs a taller area.
 */
export const hangingPlant = (color: Tone): Drawing =>
  drawing(
    [-66, -8, 132, 226],
    blurred(6, 0.25, oval(2, 140, 52, 36, '#5B3A62')),
    line('M0 0L-44 112M0 0L44 112M0 0V112', tones.oak.base, 4),
    slab([-9, -9, 18, 18], 9, tones.brass),
    times(9, (index) => leaf(index * 8 - 32, 116, 1.8, index * 19 - 76, index % 2 === 0)),
    softShape('M-50 110H50C50 172-50 172-50 110Z', color, { reach: 10, shine: 0.8 }),
    slab([-54, 104, 108, 14], 7, color),
    times(4, (index) =>
      vine(cycle([-48, -24, 30, 52], index), 104, cycle([92, 44, 60, 80], index)),
    ),
  );

/**
 * All petals turn around the same point, 0, -4, which makes them fan out from one base.
 */
const petal = (turn: number, scale: number): string =>
  at(
    0,
    -4,
    softShape(
      'M0 0C-22-14-18-42 0-60 18-42 22-14 0 0Z',
      { ...tones.blush, light: '#FF8FB4', base: '#FFD3E0' },
      { reach: 6, shade: 0.55 },
    ),
    turn,
    scale,
  );

/**
 * Built from back to front, with the yellow centre between the outer petals and the smaller inner
 * ones. Petals shrink as they lean outwards: a turn of 28 gives a scale of 0.97, and 80 gives
 * 0.84.
 */
export const lotus = drawing(
  [-54, -66, 108, 74],
  oval(0, 0, 46, 10, tones.pine.base),
  petal(0, 1.04),
  ...[28, 56, 80].map((turn) => bothSides((side) => petal(side * turn, 1.04 - turn / 400))),
  oval(0, -36, 14, 8, '#FFD45C'),
  bothSides((side) => petal(side * 36, 0.72)),
  petal(0, 0.62),
);

/**
 * Steps of 50 degrees give eight different slants, although an oval looks the same after half a
 * turn: the fifth petal, at 200, looks like 20.
 */
export const fallingPetals = (color: string) =>
  drawing(
    [-76, -56, 152, 112],
    scatter([0, 0, 70, 50], 8, (x, y, index) => at(x, y, oval(0, 0, 7, 4, color), index * 50)),
  );
