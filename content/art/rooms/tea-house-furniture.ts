/*
 * Draws the tea house furnishings as layered vector pictures in local coordinates, with later
 * layers covering earlier ones. Standing pieces have their foot near y 0; lantern, birdcage and
 * scroll hang down from the origin, and the moon window is centred on it. Most are constants built
 * on load, while the caddy and the cushion are functions because the room needs them in several
 * colours. Paths kept in a constant or helper are used for fill, clip and outline alike, so these
 * cannot drift apart. The mountain landscape is shared too, by the window and the scroll.
 */
import { leaf } from '../cell';
import { blossom } from '../effects';
import { colors } from '../palette';
import { at, box, clipped, disc, line, oval, rounded, shape, vertical } from '../svg';
import {
  archPath,
  ball,
  bothSides,
  cycle,
  drawing,
  slab,
  times,
  tube,
  wallShadow,
  withOpacity,
} from './drawing';
import { door } from './kitchen-furniture';
import { flowerPot, foliage } from './plants';
import {
  contactShadow,
  crease,
  glow,
  ovalPath,
  roundedPath,
  softShape,
  type Tone,
  tones,
} from './soft';

const straw: Tone = { light: '#FFF0BC', base: '#EFCF8A', deep: '#A9763F' };
const copper: Tone = { light: '#FFD2A0', base: '#E8935A', deep: '#96412F' };
/**
 * Shared by the stove, the teapot and the cups, so a change here recolours all three.
 */
const celadon: Tone = { light: '#E2F8EA', base: '#9FD9C2', deep: '#3F8F7C' };

const mist = vertical([
  [0, '#A9DFF2'],
  [0.6, '#FFF0D2'],
  [1, '#FFF6E2'],
]);

/** Peaks in the mist, drawn for a circle with a radius of 160 round the origin. */
const mountains = [
  disc(56, -74, 30, '#FFC7A0'),
  shape(
    'M-170 60C-140 40-128-70-92-70S-50 30-20 20 10-30 40-26 80 40 110 10 150-20 170 0V170H-170Z',
    '#B4DCD2',
  ),
  shape('M-170 110C-120 100-90 30-50 34S10 110 50 84 110 20 170 70V170H-170Z', '#84C6AE'),
  rounded(box(-170, 112, 340, 60), 0, '#BFE6EE'),
  withOpacity(0.8, line('M-130 4h70M-104 18h84M60 44h70M-40 130h60M40 142h50', colors.white, 8)),
  line('M-30-96q8-7 14 2q8-9 16-2M-64-116q6-5 10 2q6-7 12-2', tones.slate.base, 2.5),
].join('');

/**
 * The lattice is drawn for the upper left quarter and repeated at 0, 90, 180 and 270 degrees. Its
 * bars overshoot the glass and are clipped at radius 160. The frame, 26 wide on radius 165, covers
 * 152 to 178 and so hides that cut edge.
 */
export const moonWindow = drawing(
  [-178, -178, 356, 368],
  wallShadow(ovalPath(0, 0, 176, 176)),
  disc(0, 0, 160, mist),
  clipped(
    ovalPath(0, 0, 160, 160),
    mountains,
    times(4, (quarter) =>
      at(
        0,
        0,
        tube(
          'M-164-30H-126V-78H-96V-126M-126-54H-160M-96-100H-130M-30-164V-132H-96',
          tones.walnut,
          7,
        ),
        quarter * 90,
      ),
    ),
  ),
  tube(ovalPath(0, 0, 165, 165), tones.walnut, 26),
  slab([-140, 168, 280, 22], 9, tones.walnut),
);

/**
 * Builds a stalk from segments 50 high, starting 50 above the floor and leaning about that point.
 * Height is rounded to whole segments: 200 gives 4, and 230 would give 5, so 250. Leaves start at
 * the second joint, one set fewer than there are segments, which keeps the lowest part bare.
 */
const stalk = (x: number, height: number, lean: number): string =>
  at(
    x,
    -50,
    [
      times(Math.round(height / 50), (joint) =>
        slab([-7, -50 * (joint + 1), 14, 50], 5, tones.leaf),
      ),
      times(Math.round(height / 50) - 1, (joint) => {
        // Leaves change side at every joint, and a stalk's x decides which side comes first: 14
        // starts on the left, -15 on the right. A negative odd sum leaves -1, which still counts
        // as true. A fractional x would break this, since the remainder would never be zero.
        const side = (joint + x) % 2 ? 1 : -1;
        const blade = shape(
          'M0 0C-9-16-6-42 0-60 6-42 9-16 0 0Z',
          joint % 2 ? tones.pine.base : tones.leaf.base,
        );
        // Fans three blades from one point at 48, 82 and 116 degrees, shrinking to 0.88 and 0.76.
        // The blade is drawn upright with its base at the origin, so it turns and scales about the
        // stalk.
        return times(3, (index) =>
          at(side * 5, -50 * (joint + 2), blade, side * (48 + index * 34), 1 - index * 0.12),
        );
      }),
    ].join(''),
    lean,
  );

/**
 * The pot comes last and covers the feet of the stalks, which begin at y -50.
 */
export const bamboo = drawing(
  [-88, -344, 176, 344],
  stalk(-15, 200, -7),
  stalk(14, 200, 8),
  stalk(0, 250, 0),
  flowerPot(76, 60, tones.sky),
);

/**
 * One glow lies behind the paper as a halo and a smaller one in front of it, so the lantern seems
 * lit from within. The ribs follow the taper of the paper: the outer ones go from 40 to 34 off
 * centre, the inner ones from 20 to 17. The cord is drawn first, so the body hides its middle.
 */
export const palaceLantern = drawing(
  [-52, 0, 104, 196],
  glow(0, 98, 88, 0.8),
  line('M0 0V170', tones.walnut.deep, 3),
  shape('M-40 60H40L34 136H-34Z', '#FFEFB8'),
  glow(0, 98, 36),
  blossom(0, 98, 1, '#FF8FA8', '#FFD45C'),
  tube('M-40 60L-34 136M40 60L34 136M-20 60L-17 136M20 60L17 136', tones.red, 5),
  softShape('M-52 46Q-30 54-14 36H14Q30 54 52 46L44 66H-44Z', tones.red, { reach: 6 }),
  slab([-40, 132, 80, 13], 6, tones.red),
  slab([-6, 164, 12, 32], [6, 6, 2, 2], tones.red),
  ball(0, 160, 6, 6, tones.brass),
);

const cage = archPath(0, 176, 96, 122);

/**
 * The bird is painted between the tinted back and the brass bars, which places it inside. The
 * centre bar stops at the hoop at y 104, above the bird's body, whose top is at 110, so nothing
 * crosses it.
 */
export const birdcage = drawing(
  [-56, 0, 112, 190],
  line('M0 0V54', tones.brass.deep, 3),
  shape(cage, '#FFF8E0', { opacity: 0.55 }),
  tube('M-34 152H34', tones.walnut, 5),
  shape('M12 138L40 150L36 134Z', tones.sky.deep),
  ball(0, 130, 21, 20, tones.honey),
  ball(8, 134, 11, 8, tones.sky),
  shape('M-19 120l-10 5l10 4Z', tones.coral.deep),
  disc(-10, 122, 2.8, colors.ink),
  line(
    'M0 54C-30 64-30 100-30 176M0 54C30 64 30 100 30 176M0 54V104M-48 104H48',
    tones.brass.base,
    3,
  ),
  tube(cage, tones.brass, 6),
  ball(0, 52, 8, 8, tones.brass),
  slab([-56, 172, 112, 16], 7, tones.walnut),
);

/**
 * x, y, width and height of the open compartments. Wide and narrow swap sides between the rows,
 * with a gap of 10. Their floors lie at y -262 and -180; the caddies in the room are placed to
 * stand on those heights, so changing a niche means moving them as well.
 */
const niches = [
  [-86, -334, 100, 72],
  [24, -334, 62, 72],
  [-86, -252, 62, 72],
  [-14, -252, 100, 72],
] as const;

export const teaCabinet = drawing(
  [-108, -364, 216, 364],
  contactShadow(0, 0, 250, 34),
  slab([-100, -352, 200, 352], 12, tones.walnut),
  ...niches.map(([x, y, width, height]) => {
    // The same rounded outline fills the niche and clips its shadow. The shadow runs up the left
    // edge and along the top, so clipping leaves only the half that falls inside and gives the
    // niche depth.
    const hole = roundedPath(box(x, y, width, height), 12);
    return (
      shape(hole, '#F6DDB6') +
      clipped(hole, crease(`M${x} ${y + height}V${y}H${x + width}`, 20, 0.5, '#7A3F3A'))
    );
  }),
  times(9, (index) => {
    // Lays the nine drawers out in rows of three, column from the remainder and row from the
    // quotient. Index 5 is column 2, row 1, so x 31, y -116. With a width of 56 and a step of 59,
    // the columns span -87 to 87.
    const [x, y] = [(index % 3) * 59 - 87, Math.floor(index / 3) * 50 - 166];
    return (
      slab([x, y, 56, 46], 7, tones.oak) +
      rounded(box(x + 16, y + 8, 24, 12), 3, '#FFF6E2') +
      ball(x + 28, y + 31, 5, 5, tones.brass)
    );
  }),
  slab([-108, -364, 216, 20], 9, tones.walnut),
);

/**
 * The lid overlaps the body by 4 so no gap shows. The label is a square of 20 turned by 45 degrees
 * into a diamond, about 28 across, which fits the body's width of 44.
 */
export const teaCaddy = (color: Tone) =>
  drawing(
    [-22, -58, 44, 58],
    slab([-22, -48, 44, 48], [16, 16, 12, 12], color),
    slab([-14, -58, 28, 14], 6, tones.brass),
    at(0, -23, rounded(box(-10, -10, 20, 20), 3, '#FFF8E8'), 45),
    leaf(-4, -16, 0.62, 30, false),
  );

/**
 * Each foliage cushion sits a little above the end of a branch, so it hides the tip. Pot and rim
 * follow the trunk and cover its foot at y -22.
 */
export const bonsai = drawing(
  [-76, -136, 152, 136],
  tube('M-6-22C20-50-26-62 0-100M2-48Q26-56 42-66M-6-70Q-26-66-42-74', tones.walnut, 12),
  foliage(
    [
      [-44, -82, 24, 12],
      [46, -74, 24, 12],
      [2, -112, 36, 16],
    ],
    tones.pine,
  ),
  slab([-46, -24, 92, 24], [3, 3, 14, 14], tones.sky),
  slab([-52, -29, 104, 10], 5, tones.sky),
);

const embers = archPath(0, 0, 60, 62);

/**
 * The tile lines are offset by half a tile on odd rows. They stay within 126 of the centre and
 * below y -146, inside the body, so they need no clip. Each opening layers surround, dark fill,
 * clipped glow and flame, and the same arch bounds the first three.
 */
export const teaStove = drawing(
  [-140, -168, 280, 168],
  contactShadow(0, 0, 320, 36),
  slab([-130, -150, 260, 150], 12, celadon),
  withOpacity(
    0.5,
    times(4, (row) =>
      line(
        `M-126 ${-116 + row * 30}h252${times(5, (column) => `M${column * 48 - 108 + (row % 2) * 24} ${-116 + row * 30}v-30`)}`,
        colors.white,
        3,
      ),
    ),
  ),
  bothSides((side) =>
    at(
      side * 62,
      -24,
      [
        tube(embers, tones.cream, 14),
        shape(embers, '#5A2A40'),
        clipped(embers, glow(0, -4, 50)),
        shape('M0-2C-22-2-20-22-10-30-8-22-2-26 0-44 16-30 26-2 0-2Z', '#FFA63C'),
        oval(0, -11, 7, 9, '#FFF0B0'),
      ].join(''),
    ),
  ),
  slab([-140, -168, 280, 26], 11, tones.oak),
);

/**
 * Handle and spout are painted before the body, which covers where they join. The spout's tip is
 * at -78, -80; the room places the steam by that point, so reshaping the spout calls for moving
 * the steam.
 */
export const kettle = drawing(
  [-84, -140, 144, 140],
  tube('M-36-74C-44-150 44-150 36-74', tones.walnut, 9),
  tube('M-40-28C-70-30-58-72-78-80', copper, 16),
  softShape('M-44 0C-72-40-44-86 0-86S72-40 44 0Z', copper, { reach: 14, shine: 0.9 }),
  line('M-52-34Q0-20 52-34', tones.brass.light, 5, { opacity: 0.8 }),
  ball(0, -85, 26, 8, tones.brass),
  ball(0, -96, 8, 8, tones.walnut),
);

/**
 * Buns come first, so the top basket hides their lower halves. The third bun sits in the middle
 * and overlaps the other two. Baskets are 32 high but stacked every 31, an overlap of 1 that
 * closes the seam between them.
 */
export const steamers = drawing(
  [-58, -128, 116, 128],
  times(3, (bun) =>
    at(
      cycle([-30, 30, 0], bun),
      bun < 2 ? -102 : -106,
      ball(0, 0, 23, 21, tones.cream) +
        line('M0-19l-8 9M0-19v11M0-19l8 9', tones.cream.deep, 2, { opacity: 0.6 }),
    ),
  ),
  times(
    3,
    (tier) =>
      slab([-56, -32 - tier * 31, 112, 32], 9, straw) +
      line(
        `M-52 ${-24 - tier * 31}h104M-52 ${-7 - tier * 31}h104M26 ${-22 - tier * 31}v13M33 ${-22 - tier * 31}v13`,
        straw.deep,
        2.5,
        { opacity: 0.45 },
      ),
  ),
);

const paper = roundedPath(box(-38, 52, 76, 148), 3);

/**
 * The round landscape is squeezed to 0.3 across and 0.46 down to suit the tall paper. It then
 * spans about -43 to 59, more than the paper's 38 either side, so clipping leaves no bare margin.
 * The rods go on last and cover the ends of cloth and cord.
 */
export const hangingScroll = drawing(
  [-62, 0, 124, 228],
  line('M-36 30L0 2L36 30', tones.walnut.base, 3),
  wallShadow(roundedPath(box(-50, 30, 100, 190), 4)),
  slab([-50, 30, 100, 190], 3, tones.sky),
  shape(paper, '#FFFAEC'),
  clipped(
    paper,
    at(8, 142, mountains, 0, 0.46, 0.3),
    rounded(box(-30, 60, 9, 9), 2, tones.red.base),
  ),
  tube('M-54 30H54M-56 221H56', tones.walnut, 11),
);

const matPath =
  'M-246-78H246Q258-78 262-68L300 68Q302 80 288 80H-288Q-302 80-300 68L-262-68Q-258-78-246-78Z';

export const strawMat = drawing(
  [-302, -78, 604, 160],
  wallShadow(matPath),
  softShape(matPath, straw, { reach: 8, shade: 0.2 }),
  clipped(
    matPath,
    withOpacity(
      0.2,
      times(15, (row) => line(`M-300 ${row * 11 - 76}h600`, straw.deep, 2)),
      times(11, (index) => line(`M${(index - 5) * 46} -80L${(index - 5) * 55} 80`, straw.deep, 2)),
    ),
    line(matPath, tones.jade.base, 24),
  ),
);

/**
 * Two stacked ellipses make the padded edge. The lower one reaches y 4, so the area extends below
 * the origin.
 */
export const cushion = (color: Tone) =>
  drawing(
    [-56, -44, 112, 48],
    contactShadow(0, 0, 130, 26),
    ball(0, -16, 56, 20, color),
    ball(0, -25, 53, 19, color),
    oval(0, -26, 7, 3.5, color.deep, { opacity: 0.6 }),
  );

/**
 * The leg is drawn once for the right and mirrored for the left by passing `side` as the
 * horizontal scale. The red runner comes after the front edge because it hangs over it, down to a
 * point at y -20.
 */
export const teaTable = drawing(
  [-160, -124, 320, 124],
  contactShadow(0, -6, 350, 50),
  bothSides((side) =>
    at(
      side * 124,
      0,
      softShape('M-16-60H18C26-30 12-18 20-2Q6 4-8-2C0-24-4-40-16-60Z', tones.walnut, { reach: 7 }),
      0,
      1,
      side,
    ),
  ),
  slab([-142, -64, 284, 24], 8, tones.walnut),
  softShape(
    'M-130-124H130Q138-124 141-118L160-68H-160L-141-118Q-138-124-130-124Z',
    { ...tones.walnut, light: '#E2AB84', base: '#CF916A' },
    { reach: 7 },
  ),
  slab([-162, -74, 324, 17], 8, tones.walnut),
  shape('M-44-124H44L52-72V-34L0-20L-52-34V-72Z', tones.red.base),
  line('M-36-122L-44-72V-40L0-28L44-40V-72L36-122', tones.brass.base, 2.5),
);

const teacup = (x: number, y: number): string =>
  at(
    x,
    y,
    contactShadow(0, 0, 44, 10) +
      softShape('M-17-20H17C16 6-16 6-17-20Z', celadon, { reach: 5 }) +
      ball(0, -20, 17, 5, tones.white) +
      oval(0, -20, 13, 3, '#D9A441'),
  );

/**
 * Spout and handle lie behind the pot, and the cups come last. The cup at y 12 follows the one at
 * -6, so the nearer cup overlaps the farther.
 */
export const teaSet = drawing(
  [-112, -76, 178, 90],
  contactShadow(0, 0, 100, 18),
  tube('M30-46C66-56 64-12 32-16M-30-18C-52-20-46-44-58-48', celadon, 10),
  ball(0, -30, 40, 31, celadon),
  ball(0, -59, 21, 7, celadon),
  ball(0, -68, 7, 7, tones.brass),
  blossom(0, -27, 0.9, colors.white, '#FFD45C'),
  teacup(-94, -6),
  teacup(-62, 12),
);

export const sweets = drawing(
  [-44, -56, 88, 62],
  contactShadow(0, 2, 96, 16),
  ball(0, -6, 44, 12, tones.white),
  times(3, (index) => {
    // Two sweets side by side at x -18 and 18, and the third at the centre 21 higher. Being drawn
    // last, it appears to rest on the others.
    const [x, y] = [cycle([-18, 18, 0], index), index < 2 ? -18 : -39];
    return (
      ball(x, y, 19, 15, cycle([tones.blush, tones.leaf, tones.honey], index)) +
      blossom(x, y - 5, 0.45, colors.white, '#FF8FA8')
    );
  }),
);

/**
 * Centres fall at -68, 0 and 68 with a width of 64, leaving a gap of 4. The middle panel is 22
 * taller.
 */
const panel = (index: number) => archPath(index * 68 - 68, -16, 64, index === 1 ? 290 : 268);

/**
 * All three outlines joined form a single clip, so one branch with its blossoms runs across the
 * whole screen and breaks only at the gaps. The frame path goes on from where the arch ends,
 * adding a foot 14 long, a move of 64 and a second foot; that move must equal the panel's width.
 */
export const foldingScreen = drawing(
  [-104, -310, 208, 310],
  contactShadow(0, 0, 240, 30),
  times(3, (index) => shape(panel(index), index === 1 ? '#FFF9EA' : '#FBEBD3')),
  clipped(
    times(3, panel),
    line(
      'M100-100C40-110 20-170-20-190S-60-220-80-250M22-146Q50-200 60-240M-20-190Q-4-230-6-270M-30-196Q-60-170-84-172',
      tones.walnut.base,
      5,
    ),
    ...(
      [
        [-76, -240],
        [-56, -212],
        [-78, -172],
        [-6, -264],
        [-12, -222],
        [8, -168],
        [56, -228],
        [48, -192],
        [70, -112],
      ] as const
    ).map(([x, y]) => blossom(x, y, 0.8, '#FF8FA8', '#FFE9A8')),
  ),
  times(
    3,
    (index) =>
      door(box(index * 68 - 100, -84, 64, 68), tones.red, 32) +
      tube(`${panel(index)}v14m64 0v-14`, tones.walnut, 9),
  ),
);

/**
 * The strings are 6.5 apart on the left and 4 on the right, so they draw together along the body.
 * The brass bridge is added afterwards and covers their starting points at x -92.
 */
export const zither = drawing(
  [-118, -96, 236, 96],
  contactShadow(0, 0, 250, 26),
  tube('M-78-46L-86-4M78-46L86-4', tones.oak, 13),
  slab([-102, -54, 204, 15], 7, tones.oak),
  softShape(
    'M-118-72C-116-92-90-96-60-94L104-88Q118-86 118-72T104-58L-60-52C-90-50-116-52-118-72Z',
    { light: '#B8708A', base: '#7C3E5C', deep: '#3F1F3E' },
    { reach: 8 },
  ),
  times(5, (index) => line(`M-92 ${-86 + index * 6.5}L106 ${-81 + index * 4}`, '#FFEFC8', 1.6)),
  tube('M-92-88V-58', tones.brass, 6),
  times(3, (index) => line(`M${-108 + index * 7} -56v${26 + index * 5}`, tones.red.base, 4)),
);

/**
 * Leaves and stems spring from y -50 and -60. The pot, drawn last with a height of 52, covers the
 * foot of the leaves, and the first two blossoms sit on the stem tips.
 */
export const orchid = drawing(
  [-62, -150, 124, 150],
  contactShadow(0, 0, 96, 22),
  ...['M0-50Q-20-120-58-92', 'M0-50Q24-124 58-84', 'M0-50Q-30-84-52-56', 'M0-50Q30-84 50-54'].map(
    (path) => tube(path, tones.pine, 8),
  ),
  line('M0-50Q-6-110 12-138M0-60Q-10-100-24-122', tones.leaf.base, 3.5),
  ...(
    [
      [14, -136],
      [-24, -122],
      [4, -110],
      [26, -112],
    ] as const
  ).map(([x, y]) => blossom(x, y, 1, '#D6A8F5', '#FFF3C4')),
  flowerPot(54, 52, tones.white),
);
