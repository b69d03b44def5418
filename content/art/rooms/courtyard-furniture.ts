/*
 * Draws the things that furnish the courtyard, from the gate, tree and pergola to the lanterns,
 * the table and its guests. A piece is built round its own origin, and courtyard.ts sets that
 * origin down in the room. Shapes are painted in the order of the arguments, so later ones cover
 * the joints and cut edges of earlier ones. The tree, its crown and its blossoms are separate
 * drawings that fit together only when they are placed at the same point.
 */
import { leaf } from '../cell';
import { blossom, spark } from '../effects';
import { type Npc, npcBody, npcHead } from '../npc';
import { at, box, clipped, disc, line, oval, radial, rounded, shape, vertical } from '../svg';
import {
  ball,
  bothSides,
  cycle,
  drawing,
  scallopedOvalPath,
  scatter,
  slab,
  times,
  tube,
} from './drawing';
import { paperLantern, tiledRoof } from './outdoors';
import { type Clump, flowerPot, foliage } from './plants';
import { contactShadow, crease, glow, ovalPath, softShape, type Tone, tones } from './soft';

/**
 * The hole has radius 112. It is painted as the night view and also clips the lane. The stone ring
 * with radius 118 and width 20 covers 108 to 128 and so hides the cut edge; change both together.
 */
const opening = ovalPath(0, -118, 112, 112);
const laneAtNight = vertical([
  [0, '#7C6FC4'],
  [0.7, '#FFC9A6'],
  [1, '#FFE2B0'],
]);

/**
 * The view is painted over a solid wall, since no hole is cut in it. The cord sags from -160 to
 * -147 in the middle and is at about -151 where x is 34, which gives the heights of the three
 * small lanterns.
 */
export const moonGate = drawing(
  [-166, -352, 332, 356],
  slab([-150, -300, 300, 300], 8, tones.cream),
  tiledRoof(box(-160, -346, 320, 52), tones.slate),
  bothSides((side) => tube(`M${side * 140} -342q${side * 22} 0 ${side * 26}-20`, tones.slate, 14)),
  shape(opening, laneAtNight),
  clipped(
    opening,
    bothSides((side) =>
      at(
        0,
        0,
        shape('M-120-190L-40-130V-60L-120 0Z', '#8B72B4') +
          shape('M-124-204L-34-134v10L-124-182Z', '#5A4E92') +
          shape('M-100-146l22 12v34l-22 2ZM-66-126l14 8v24l-14 2Z', '#FFE08A'),
        0,
        1,
        side,
      ),
    ),
    shape('M-40-60H40L120 0H-120Z', '#F6D2B0'),
    line('M-60-160Q0-134 60-160', '#5A4E92', 2),
    times(3, (index) =>
      at(index * 34 - 34, index === 1 ? -147 : -151, paperLantern(0).svg, 0, 0.22),
    ),
  ),
  tube(ovalPath(0, -118, 118, 118), tones.stone, 20),
  slab([-96, -14, 192, 20], 8, tones.stone),
);

/**
 * Entries are x, y and half the width. The stones get wider as they come down the picture, so they
 * seem to lie nearer.
 */
const flags = [
  [0, 12, 50],
  [-44, 42, 52],
  [-112, 68, 54],
  [-190, 100, 56],
] as const;

export const steppingStones = drawing(
  [-250, -6, 304, 128],
  ...flags.map(
    ([x, y, radius]) =>
      oval(x, y + 6, radius, radius * 0.28, tones.stone.deep) +
      ball(x, y, radius, radius * 0.28, tones.stone),
  ),
);

/**
 * Long coloured rays alternate with short pale ones, so the number of rays must be even. With an
 * odd number, the last ray and the first would be alike.
 */
export const firework = (color: string) =>
  drawing(
    [-74, -74, 148, 148],
    glow(0, 0, 60, 0.5),
    times(14, (ray) =>
      at(
        0,
        0,
        ray % 2
          ? line('M0-18V-42', '#FFF3C4', 3.5) + disc(0, -52, 3, '#FFF3C4')
          : line('M0-26V-56', color, 5) + disc(0, -68, 4.5, color),
        (ray * 360) / 14,
      ),
    ),
    spark(0, 0, 0.7),
  );

/**
 * Thin branches come first, then thick ones, then the trunk, so that each layer hides where the
 * previous one starts. The crown covers the tips.
 */
export const oldTree = drawing(
  [-116, -660, 400, 664],
  contactShadow(4, 0, 240, 40),
  tube(
    'M10-380Q-50-440-76-540M-46-466Q-90-470-108-500M20-400Q130-430 196-540M130-458Q220-450 272-490M30-440Q40-560 90-650M46-540Q0-580-10-630M170-506Q150-570 176-620',
    tones.walnut,
    17,
  ),
  tube('M6-330Q-30-410-50-470M14-350Q80-420 134-460', tones.walnut, 32),
  softShape(
    'M-70 0C-30-24-34-110-38-190S-26-330-14-400L22-500H46C44-400 44-330 38-240S34-30 78 0Q40 8 22-6 0 12-22-4-44 8-70 0Z',
    tones.walnut,
    { reach: 14 },
  ),
  line('M-12-40q-6-50 0-90M16-110q4-60-2-100M-8-250q0-50 10-90', tones.walnut.deep, 3.5, {
    opacity: 0.3,
  }),
  oval(2, -190, 11, 17, tones.walnut.deep, { opacity: 0.55 }),
);

/**
 * Entries are middle and half axes, measured from the foot of the tree. The order matters: the
 * first four form the dark back of the crown, the others its light front. The blossoms use the
 * same list, so they follow when a clump moves.
 */
const clumps: readonly Clump[] = [
  [40, -700, 96, 62],
  [176, -670, 84, 58],
  [-58, -620, 66, 56],
  [246, -560, 72, 56],
  [92, -610, 104, 66],
  [-64, -520, 62, 48],
  [170, -520, 82, 50],
  [36, -520, 76, 48],
];

export const treeCrown = drawing(
  [-140, -776, 472, 316],
  foliage(clumps.slice(0, 4), tones.pine),
  foliage(clumps.slice(4), { ...tones.leaf, light: '#9FDE92', base: '#55B273' }),
);

const sprig = (x: number, y: number, index: number): string =>
  at(
    x,
    y,
    blossom(-7, 3, 0.55, '#FFB52E', '#FFF3C4') +
      blossom(8, 4, 0.5, '#FFD45C', '#FF9A3C') +
      blossom(0, -7, 0.62, '#FFE27A', '#FF9A3C'),
    index * 67,
  );

/**
 * The number of sprigs grows with the size of the clump: 96 by 62 gives 5952 / 520, rounded to 11.
 * The factors 0.92 and 0.86 keep the middles of the sprigs inside the leaves.
 */
export const osmanthusBlossoms = drawing(
  [-130, -764, 452, 296],
  ...clumps.map(([x, y, rx, ry]) =>
    scatter([x, y, rx * 0.92, ry * 0.86], Math.round((rx * ry) / 520), sprig),
  ),
);

/**
 * A twig of osmanthus from close by. In the list of what can be built, it represents all the tree's
 * blossoms.
 */
export const osmanthusSpray = drawing(
  [-44, -44, 88, 88],
  times(7, (index) => leaf(0, 0, 1.7, index * 51, index % 2 === 0)),
  scatter([0, 0, 20, 20], 5, sprig),
);

export const fallenBlossoms = drawing(
  [-130, -26, 260, 52],
  scatter([0, 0, 124, 22], 30, (x, y, index) =>
    oval(x, y, 4.5, 2.6, index % 2 ? '#FFD45C' : '#FFE9A8'),
  ),
);

/**
 * The origin is the upper end of the cord, round which the tag swings. With a cord of 20, the tag
 * reaches from 20 to 70 and the tassel from 78 to 98, which is also the height of the area. The
 * line runs on behind the tag to join the two.
 */
export const wishTag = (cord: number) =>
  drawing(
    [-17, 0, 34, cord + 78],
    line(`M0 0V${cord + 60}`, tones.red.base, 3),
    slab([-16, cord, 32, 50], [14, 14, 6, 6], tones.red),
    blossom(0, cord + 26, 0.62, '#FFE27A', '#FFF8DC'),
    slab([-4, cord + 58, 8, 20], 3, tones.honey),
  );

export const pergola = drawing(
  [-104, -340, 208, 344],
  contactShadow(0, 0, 240, 30),
  bothSides(
    (side) =>
      tube(`M${side * 82} -266L${side * 44} -312`, tones.oak, 10) +
      slab([side * 82 - 10, -320, 20, 322], 8, tones.oak) +
      slab([side * 82 - 15, -22, 30, 26], 7, tones.stone),
  ),
  slab([-104, -326, 208, 20], 9, tones.oak),
  times(5, (index) => slab([index * 42 - 92, -342, 16, 24], 6, tones.oak)),
);

/**
 * Two flowers per row move together and shrink towards the tip. With a length of 9, their distance
 * from the middle falls from 9 to about 1.9 and their radius from 8.5 to about 4.9. Adding 1 keeps
 * the index for `cycle` from going negative, as it would turn -1 into 1.
 */
const raceme = (x: number, length: number): string =>
  times(length, (row) =>
    bothSides((side) =>
      disc(
        x + side * (9 - (row * 8) / length),
        14 + row * 10 + side * 2,
        8.5 - (row * 4) / length,
        cycle(['#B48CF0', '#DCC6FF', '#9A72E0'], row + side + 1),
      ),
    ),
  );

export const wisteria = drawing(
  [-112, -42, 224, 150],
  times(7, (index) => raceme(index * 31 - 93, cycle([9, 6, 4, 3, 4, 7, 9], index))),
  foliage(
    [
      [-64, -8, 40, 18],
      [64, -8, 40, 18],
      [0, -16, 46, 20],
    ],
    tones.leaf,
  ),
);

export const swing = drawing(
  [-66, 0, 132, 256],
  bothSides(
    (side) =>
      tube(`M${side * 54} 0V240`, tones.cream, 6) +
      times(3, (index) => leaf(side * 54, 130 + index * 34, 0.7, index % 2 ? 50 : -50, true)),
  ),
  slab([-66, 236, 132, 18], 8, tones.rose),
);

export const stoneLantern = drawing(
  [-62, -226, 124, 226],
  contactShadow(0, 0, 130, 24),
  slab([-42, -24, 84, 24], 9, tones.stone),
  slab([-17, -100, 34, 80], 9, tones.stone),
  slab([-34, -170, 68, 62], 8, tones.stone),
  rounded(box(-20, -160, 40, 38), 8, '#FFE08A'),
  glow(0, -141, 26),
  slab([-46, -114, 92, 19], 9, tones.stone),
  softShape(
    'M-62-178Q-30-180-12-210H12Q30-180 62-178 58-162 44-162H-44Q-58-162-62-178Z',
    tones.slate,
    {
      reach: 8,
    },
  ),
  ball(0, -215, 11, 11, tones.stone),
);

const mum = (x: number, y: number, color: Tone): string =>
  softShape(scallopedOvalPath(x, y, 18, 16, 12), color, { reach: 5 }) +
  shape(scallopedOvalPath(x, y - 2, 10, 9, 9), color.light) +
  disc(x, y - 2, 4, color.deep, { opacity: 0.6 });

export const chrysanthemums = (color: Tone) =>
  drawing(
    [-48, -110, 96, 110],
    times(7, (index) => leaf(0, -38, 1.9, index * 28 - 84, index % 2 === 0)),
    mum(0, -90, color),
    mum(-24, -66, color),
    mum(24, -68, color),
    flowerPot(54, 38, tones.sky),
  );

const lampPaper: Tone = { light: '#FFFFFF', base: '#FFF1D0', deep: '#F0A070' };

/**
 * Painted from back to front. The ears turn round a point inside the head, which is drawn after
 * them and covers their roots.
 */
export const rabbitLantern = drawing(
  [-58, -128, 120, 128],
  contactShadow(0, 0, 130, 22),
  glow(0, -50, 92, 0.8),
  ball(50, -46, 11, 11, lampPaper),
  ball(8, -42, 44, 32, lampPaper),
  ...[6, 34].map((turn) =>
    at(-26, -80, ball(0, -24, 10, 26, lampPaper) + oval(0, -24, 4, 16, '#FFB3C4'), turn),
  ),
  ball(-30, -64, 27, 24, lampPaper),
  disc(-39, -66, 3.8, tones.red.deep),
  oval(-30, -55, 6, 4, '#FFB3C4'),
  blossom(14, -42, 1, '#FF8FA8', '#FFD45C'),
  bothSides((side) => ball(6 + side * 26, -9, 10, 10, tones.red)),
);

const lit = radial(
  [
    [0, '#FFF8D0'],
    [0.5, '#FFC96B'],
    [1, '#F5845C'],
  ],
  0.5,
  0.95,
  1,
);

export const skyLantern = drawing(
  [-30, -74, 60, 78],
  glow(0, -30, 64, 0.75),
  shape('M-18 0C-26-24-34-46-28-60S28-80 28-60 26-24 18 0Z', lit),
  line('M-7 0Q-14-40-10-70M7 0Q14-40 10-70', '#F5845C', 1.5, { opacity: 0.4 }),
  oval(0, 0, 18, 4.5, '#FFF8DC'),
);

/**
 * The hem has ten waves, each 50 wide. Their steps run from 11.7 down to 11.7 up and add up to 0,
 * so the hem sinks from -46 to -13.5 in the middle and ends at -46 again. Another number of waves
 * needs another value than 4.5.
 */
const tablecloth = `M-250-96V-46${times(10, (index) => `q25 ${18 + (4.5 - index) * 1.5} 50 ${(4.5 - index) * 2.6}`)}V-96Z`;

/**
 * The creases stand at x -200 to 200, where two waves of the hem meet. The table top comes after
 * the cloth and covers its straight upper edge.
 */
export const feastTable = drawing(
  [-252, -146, 504, 146],
  contactShadow(0, -8, 540, 60),
  bothSides((side) => slab([side * 150 - 14, -50, 28, 52], 10, tones.walnut)),
  softShape(tablecloth, tones.red, { reach: 10, shine: 0.2 }),
  clipped(
    tablecloth,
    times(9, (index) => crease(`M${index * 50 - 200} -90V0`, 8, 0.3, tones.red.deep)),
  ),
  ball(0, -96, 252, 50, tones.red),
  line(ovalPath(0, -97, 232, 41), tones.brass.base, 3),
  oval(0, -97, 218, 35, '#FFF3DD'),
);

/**
 * The darker shape 9 lower is the side of the cake, the lighter one its top.
 */
const mooncake = (x: number, y: number): string =>
  softShape(
    scallopedOvalPath(x, y + 9, 24, 11, 12),
    { ...tones.oak, base: '#D98A4A' },
    { reach: 5 },
  ) +
  softShape(
    scallopedOvalPath(x, y, 24, 11, 12),
    { ...tones.honey, base: '#F2AE54' },
    { reach: 5 },
  ) +
  at(x, y, blossom(0, 0, 1.1, '#D07A2E', '#FFE59A'), 0, 0.5, 1);

export const mooncakes = drawing(
  [-68, -62, 136, 72],
  ball(0, -6, 68, 17, tones.jade),
  mooncake(-27, -24),
  mooncake(27, -24),
  mooncake(0, -44),
);

/** An NPC at the table, cut off at its lower end, which the table hides. */
export const guest = (who: Npc) =>
  drawing(
    [-60, -180, 120, 180],
    at(-60, -180, clipped('M0 0H120V180H0Z', npcBody(who).svg) + npcHead(who).svg),
  );
