/*
 * Composes four square scenes as strings of SVG, sized for the cutting in `jigsaw.ts`. Each scene
 * is a list in painting order, so a later entry covers earlier ones and moving a line changes what
 * hides what. Small helpers supply light, ground and figures with shadows, and the last statement
 * joins each list into one picture.
 */
import { spark } from './items';
import { branch, bunting, cloud, cobbles, type House, hills, house, sky, tree } from './lane';
import { brightRoles, colors, roles } from './palette';
import type { Picture } from './picture';
import { at, box, disc, icon, line, oval, radial, rounded, shape, vertical } from './svg';

/*
 * The pictures that players put together, in this order. Each of a picture's nine pieces shows
 * something that identifies it.
 */

/**
 * Width and height of a picture, with a margin of 48 on each side. The margin is never visible. It
 * only lets the outer pieces be cut out with room for their knobs, like all other pieces.
 */
const CANVAS = 672;

export const flagColors = brightRoles.map((role) => roles[role].base);

/**
 * The middle house comes last, so its eaves lie in front. They span 222 to 450 and overlap the
 * left roof, which ends at 234, and the right one, which begins at 440.
 */
export const houses: readonly House[] = [
  { x: 30, width: 190, height: 215, wall: '#FFD9B8', roof: '#E8705F', windows: 2, shop: 'rose' },
  { x: 454, width: 190, height: 200, wall: '#FFEBB0', roof: '#4FA98A', windows: 2, shop: 'jade' },
  { x: 236, width: 200, height: 250, wall: '#F7D3E8', roof: '#9A6BD0', windows: 3, shop: 'sky' },
];

/**
 * `foot` is the y coordinate of the icon's lower edge, not of its middle: 596 with size 140 puts
 * the cat's middle at 526. The shadow comes first, so that the icon covers most of it.
 */
const standing = (name: string, x: number, foot: number, size: number, mirrored = false) =>
  oval(x, foot - size * 0.06, size * 0.42, size * 0.08, colors.ink, { opacity: 0.16 }) +
  icon(name, x, foot - size / 2, size, { mirrored });

const fade = (from: string, to: string) =>
  vertical([
    [0, from],
    [1, to],
  ]);

/**
 * Ends at 480, so each scene needs a `ground` whose upper edge stays above that. The lowest dip is
 * 397, in `camp`.
 */
const air = (from: string, to: string) => rounded(box(0, 0, CANVAS, 480), 0, fade(from, to));

/** Fills everything below the y coordinate `y`. The upper edge is a gentle wave. */
const ground = (y: number, swell: number, from: string, to: string) =>
  shape(`${wave(y, swell)}V${CANVAS}H0Z`, fade(from, to));

/**
 * Three arcs of 224 make exactly `CANVAS`. Each `t` mirrors the control point before it, so crest,
 * dip and crest alternate, and a negative `swell` reverses them. The curve leaves `y` by only half
 * of `swell`: 456 and 34 give 439 to 473.
 */
const wave = (y: number, swell: number) => `M0 ${y}q112 ${-swell} 224 0t224 0t224 0`;

const glow = (x: number, y: number, radius: number, color: string) =>
  disc(
    x,
    y,
    radius,
    radial([
      [0, color, 0.8],
      [1, color, 0],
    ]),
  );

/** Draws `count` things from the top down to `height`, evenly spread but not in rows. */
const strewn = (count: number, height: number, draw: (x: number, y: number, n: number) => string) =>
  Array.from({ length: count }, (_, n) =>
    draw(Math.round(((n * 0.618) % 1) * CANVAS), Math.round((n / count) * height), n),
  ).join('');

/**
 * The trees stand in front of the gaps between the houses, 220 to 236 and 436 to 454.
 */
const lane = [
  sky(CANVAS, 900),
  cloud(236, 84, 0.8, 0.95),
  cloud(490, 176, 0.7, 0.85),
  hills(CANVAS, 400),
  cobbles(CANVAS, 400, CANVAS),
  ...houses.map((one) => house(440, one)),
  tree(228, 456, 120),
  tree(446, 456, 108),
  bunting(CANVAS, 176, flagColors),
  at(36, 44, branch(), 0, 0.82),
  icon('dove', 404, 92, 64),
  icon('balloon', 574, 104, 84, { turn: 10 }),
  icon('kite', 502, 100, 78),
  icon('red-paper-lantern', 78, 286, 54),
  icon('red-paper-lantern', 598, 296, 54),
  standing('bicycle', 150, 540, 132),
  standing('sunflower', 84, 616, 92),
  standing('tulip', 140, 622, 70),
  standing('hibiscus', 190, 620, 48),
  standing('cat', 330, 596, 140),
  standing('yarn', 408, 610, 50),
  icon('butterfly', 262, 478, 44, { turn: -18 }),
  standing('potted-plant', 590, 520, 92),
  standing('basket', 520, 590, 96),
  standing('tangerine', 574, 610, 42),
  standing('baby-chick', 474, 616, 48, true),
];

/**
 * The sand is drawn after the little waves and covers those that reach it. The foam repeats the
 * sand's 456 and 34, so change both together.
 */
const seaside = [
  air('#6CC6F2', '#FFF1D2'),
  glow(136, 134, 130, '#FFF7D6'),
  icon('sun', 136, 134, 124),
  cloud(262, 150, 1, 0.95),
  cloud(452, 214, 0.7, 0.85),
  icon('dove', 350, 104, 76),
  icon('kite', 536, 128, 112, { turn: 8 }),
  ground(286, 6, '#38B2E4', '#B5F4E4'),
  strewn(22, 150, (x, y) =>
    line(`M${x} ${y + 300}q9-7 18 0t18 0`, colors.white, 3, { opacity: 0.55 }),
  ),
  icon('sailboat', 142, 306, 150),
  icon('spouting-whale', 338, 338, 140),
  icon('dolphin', 486, 334, 84, { turn: -14 }),
  ground(456, 34, '#FFEFC4', '#F7CD92'),
  line(wave(456, 34), colors.white, 14, { opacity: 0.9 }),
  strewn(40, 150, (x, y) => disc(x, y + 490, 2.5, '#E2AE70', { opacity: 0.6 })),
  standing('palm-tree', 580, 520, 230),
  standing('umbrella-on-ground', 142, 590, 160),
  standing('watermelon', 200, 616, 62),
  standing('crab', 336, 584, 116),
  standing('spiral-shell', 416, 616, 48),
  standing('turtle', 528, 618, 104),
];

/**
 * The fire's glow lies over the hut but under the logs and flames, because they follow it.
 */
const camp = [
  air('#3B3A8C', '#F2A3A8'),
  strewn(30, 300, (x, y, n) => spark(x, y, 4 + (n % 3) * 3, '#FFF3C4')),
  glow(532, 136, 140, '#FFF3C4'),
  icon('full-moon', 532, 136, 124),
  icon('glowing-star', 336, 112, 72, { turn: 12 }),
  ground(352, 90, '#7468B8', '#4B5A9A'),
  ground(420, -40, '#5FA58C', '#2F7470'),
  at(36, 44, branch(), 0, 0.82),
  icon('owl', 132, 158, 100),
  standing('evergreen-tree', 84, 450, 190),
  standing('deer', 178, 440, 116, true),
  standing('evergreen-tree', 596, 440, 200),
  standing('evergreen-tree', 504, 424, 130),
  standing('hut', 340, 450, 200),
  glow(336, 548, 130, '#FFC56B'),
  standing('wood', 336, 612, 84),
  icon('fire', 336, 528, 96),
  standing('mushroom', 88, 548, 64),
  standing('hedgehog', 168, 606, 116, true),
  standing('rabbit', 506, 600, 116),
  standing('guitar', 586, 560, 96),
];

/**
 * The near snow follows the house and hides its foot: at x 336 its edge rises to 407, while the
 * house stands at 420. The flakes come last, in front of everything.
 */
const winter = [
  air('#8FB4EE', '#FFE6EE'),
  cloud(250, 96, 0.9, 0.9),
  icon('snowflake', 134, 134, 104, { turn: 12 }),
  icon('bird', 532, 128, 92),
  ground(340, 80, '#EAF0FF', '#B9CBF2'),
  house(420, { x: 240, width: 196, height: 190, wall: '#F29A86', roof: '#FFFFFF', windows: 2 }),
  ground(420, -26, '#FFFFFF', '#D3E0FA'),
  bunting(CANVAS, 190, flagColors),
  standing('evergreen-tree', 96, 440, 190),
  standing('evergreen-tree', 186, 436, 124),
  standing('evergreen-tree', 606, 430, 170),
  standing('deer', 514, 440, 130),
  oval(530, 584, 130, 44, '#A9DDF5'),
  standing('sled', 142, 606, 140),
  icon('wrapped-gift', 136, 514, 72, { turn: -8 }),
  standing('snowman-without-snow', 336, 612, 176),
  standing('penguin', 510, 596, 112),
  standing('penguin', 584, 606, 66),
  strewn(70, CANVAS, (x, y, n) => disc(x, y, 2.5 + (n % 3), colors.white, { opacity: 0.85 })),
];

/**
 * The side must equal three pieces of 192 plus two margins of 48. The last column's cut-out starts
 * at 384 and is 288 wide, so it ends exactly at 672.
 */
export const jigsawPictures: readonly Picture[] = [lane, seaside, camp, winter].map((parts) => ({
  width: CANVAS,
  height: CANVAS,
  svg: parts.join(''),
}));
