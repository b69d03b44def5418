/*
 * Draws the objects of the flower shop as constant pictures, each with the area it takes up
 * followed by its pieces from back to front, as later pieces cover earlier ones. Standing objects
 * have their origin at the middle of their foot, so heights are negative. The wreath, the
 * signboard, the awning and the water jets are placed by a point higher up. Small helpers repeat
 * or mirror a piece, and the room decides where each picture goes.
 */
import { awningCloth } from '../awning';
import { leaf } from '../cell';
import { blossom } from '../effects';
import { colors } from '../palette';
import { at, box, clipped, disc, icon, line, oval, rounded, shape, vertical } from '../svg';
import {
  archPath,
  ball,
  bothSides,
  cycle,
  drawing,
  scatter,
  slab,
  times,
  tube,
  wallShadow,
  withOpacity,
} from './drawing';
import { pottedPlant } from './flowers';
import { door } from './kitchen-furniture';
import { foliage } from './plants';
import { contactShadow, crease, ovalPath, roundedPath, softShape, tones } from './soft';

/**
 * Shared by the door's window and the counter's hatch, so that both openings look lit by the same
 * lamp.
 */
const lamplight = vertical([
  [0, '#FFD98A'],
  [1, '#FFF5D6'],
]);
const petals: readonly [string, ...string[]] = ['#FF8FA8', '#FFFFFF', '#FFD45C', '#C6ABFF'];

/**
 * The arches take middle, foot, width and height: -14 - 352 gives the top at -366, which is also
 * the top of the area. Window outline and bars form one path, so they get the same thickness. The
 * doorstep comes last because it hides the feet of both arches.
 */
export const shopDoor = drawing(
  [-104, -366, 208, 366],
  contactShadow(0, 0, 250, 30),
  softShape(archPath(0, -14, 196, 352), tones.white, { reach: 10 }),
  softShape(archPath(0, -18, 160, 330), tones.jade, { reach: 12 }),
  shape(archPath(0, -176, 108, 146), lamplight),
  tube(`${archPath(0, -176, 108, 146)}M0-322V-176M-54-246H54`, tones.white, 8),
  door(box(-62, -150, 124, 112), tones.jade, 116, -10),
  slab([-104, -24, 208, 26], 10, tones.stone),
);

/**
 * The inner `at` lifts a piece 44 above the centre and the outer one turns it around the centre.
 * Of 9 pieces, number 1 lands at 40 degrees, the same place as number 2 of 18, so each blossom of
 * the wreath covers a leaf.
 */
const ring = (count: number, draw: (index: number) => string) =>
  times(count, (index) => at(0, 0, at(0, -44, draw(index)), (index * 360) / count));

export const wreath = drawing(
  [-64, -64, 128, 134],
  ring(18, (index) => leaf(0, 0, 1.15, index % 2 ? 50 : 125, index % 3 === 0)),
  ring(9, (index) => blossom(0, 0, 1.05, cycle(petals, index), '#FFB445')),
  icon('ribbon', 0, 50, 46),
);

/**
 * `side` mirrors positions and turns. For side 1 the leaves stand at x 52, 72, 92 and 112, and y
 * falls from 8 to -1, so the garland rises outwards.
 */
const garland = (side: number) =>
  times(4, (index) =>
    leaf(side * (52 + index * 20), 8 - index * 3, 1.1, side * (index % 2 ? 55 : 120), true),
  ) +
  blossom(side * 70, 2, 1.1, '#FF8FA8', '#FFE9A8') +
  blossom(side * 112, -2, 0.9, '#C6ABFF', '#FFE9A8');

/**
 * The area starts well above the board's edge at -44 because the round medallion reaches up to -6
 * - 58 = -64.
 */
export const signboard = drawing(
  [-160, -66, 320, 120],
  wallShadow(roundedPath(box(-160, -44, 320, 92), 40)),
  slab([-160, -44, 320, 92], 40, tones.oak),
  slab([-149, -34, 298, 70], 32, tones.cream),
  bothSides(garland),
  ball(0, -6, 58, 58, tones.oak),
  disc(0, -6, 48, '#FFFAEE'),
  icon('tulip', 0, -6, 78),
);

/**
 * Six lines through the hub, 30 degrees apart, make twelve spokes. They end at 38, under the tyre,
 * which covers 36 to 46 and therefore has to be drawn after them. With the hub at -46 the tyre
 * just touches the ground at 0.
 */
const wheel = (x: number) =>
  at(
    x,
    -46,
    withOpacity(
      0.9,
      times(6, (index) => at(0, 0, line('M-38 0H38', colors.white, 2), index * 30)),
    ) +
      tube(ovalPath(0, 0, 41, 41), tones.slate, 10) +
      disc(0, 0, 6, tones.brass.base),
  );

/**
 * The frame's path starts and ends its tubes at the hubs, x 68 and -68 at y -46, so it has to
 * change together with the wheels. The basket covers the lower ends of the flowers.
 */
export const bicycle = drawing(
  [-120, -176, 236, 176],
  contactShadow(0, 0, 260, 26),
  bothSides((side) => wheel(side * 68)),
  tube('M68-46L30-108L6-46ZM6-46Q-30-56-46-104M-68-46L-40-138H-18M30-108L34-120', tones.sky, 10),
  ball(6, -46, 11, 11, tones.brass),
  ball(38, -124, 23, 9, tones.walnut),
  tube('M-24-138h14', tones.walnut, 11),
  icon('sunflower', -94, -152, 48, { turn: -12 }),
  icon('tulip', -66, -154, 46, { turn: 8 }),
  slab([-112, -138, 62, 42], [5, 5, 14, 14], tones.oak),
  line('M-108-124h54M-106-111h50M-94-136v36M-81-136v38M-68-136v36', tones.oak.deep, 2, {
    opacity: 0.4,
  }),
);

/**
 * Serves as both fill and clip. The shadow's path runs 2 outside the left and upper edges, so only
 * its inner part falls into the opening.
 */
const hatch = roundedPath(box(-128, -390, 256, 240), 14);

/**
 * The pots stand at -262, and the shelf drawn after them starts at -264 and hides their feet. Four
 * plants share three colours, so the fourth pot is coral again. The seven panels run from -136 to
 * 136 with gaps of 8.
 */
export const counter = drawing(
  [-156, -408, 312, 408],
  contactShadow(0, 0, 350, 34),
  slab([-146, -408, 292, 270], 20, tones.white),
  shape(hatch, lamplight),
  clipped(hatch, crease('M-130 -150V-392H130', 24, 0.35, '#B8684A')),
  times(4, (index) =>
    at(
      index * 60 - 90,
      -262,
      pottedPlant(
        cycle(['herb', 'hibiscus', 'cactus', 'blossom'], index),
        0,
        0,
        cycle([tones.coral, tones.sky, tones.grape], index),
      ),
      0,
      0.8,
    ),
  ),
  slab([-128, -264, 256, 11], 4, tones.oak),
  slab([-144, -150, 288, 150], 12, tones.cream),
  times(7, (index) =>
    rounded(box(index * 40 - 136, -132, 32, 122), 8, index % 2 ? '#FFFDF6' : tones.jade.light),
  ),
  slab([-156, -166, 312, 28], 12, tones.oak),
);

/**
 * The area begins at y 0, the edge from which the awning hangs and unrolls in the room.
 */
export const awning = drawing(
  [-172, 0, 344, 116],
  awningCloth(box(-172, 0, 344, 116), { stripes: 7, role: 'rose', taper: 22, rail: true }),
);

export const flowerStand = drawing(
  [-166, -146, 332, 146],
  contactShadow(0, -2, 370, 44),
  tube('M-128-130L-136-20M128-130L136-20M-130-88H130', tones.walnut, 14),
  slab([-150, -146, 300, 26], 9, tones.oak),
  bothSides((side) => slab([side * 144 - 9, -34, 18, 36], 6, tones.walnut)),
  slab([-166, -46, 332, 28], 10, tones.oak),
);

/**
 * The body hides the ends of handle and spout. `ball` has no turn of its own, so the brass head is
 * drawn at the origin and tilted by `at`.
 */
export const wateringCan = drawing(
  [-56, -70, 120, 70],
  contactShadow(0, 0, 100, 18),
  tube('M-24-52C-62-62-60-14-26-16M22-16L52-52', tones.jade, 9),
  at(55, -56, ball(0, 0, 14, 7, tones.brass), 42),
  slab([-30, -62, 60, 62], [14, 14, 9, 9], tones.jade),
  blossom(0, -30, 1.1, colors.white, '#FFD45C'),
);

const pool = vertical([
  [0, '#5FB8EA'],
  [1, '#B5ECFA'],
]);

/**
 * Built from the bottom up: the column comes after the lower water so that it stands in it, and
 * the upper bowl covers the column's top.
 */
export const fountain = drawing(
  [-142, -206, 284, 206],
  contactShadow(0, -14, 330, 60),
  softShape('M-140-74V-40C-140 12 140 12 140-40V-74Z', tones.stone, { reach: 12 }),
  line('M-100-44v30M-38-34v30M38-34v30M100-44v30', tones.stone.deep, 3, { opacity: 0.3 }),
  ball(0, -74, 142, 42, tones.stone),
  oval(0, -75, 120, 29, pool),
  line(ovalPath(0, -74, 46, 10), colors.white, 3, { opacity: 0.7 }),
  softShape('M-12-150H12C8-110 12-92 26-76Q0-66-26-76C-12-92-8-110-12-150Z', tones.stone, {
    reach: 7,
  }),
  softShape('M-62-166H62C54-128-54-128-62-166Z', tones.stone, { reach: 9 }),
  ball(0, -166, 64, 14, tones.stone),
  oval(0, -167, 52, 8, pool),
  ball(0, -180, 11, 16, tones.stone),
);

/**
 * Each side has two strokes. Water first falls into the upper bowl, ending at 44, 22, then leaves
 * over its rim at 60, 28 and drops to 82, 112. The gap between them is where it lies in the bowl.
 */
const jets = bothSides(
  (side) =>
    `M0 0C${side * 10}-44 ${side * 44}-30 ${side * 44} 22M${side * 60} 28Q${side * 80} 44 ${side * 82} 112`,
);

export const fountainJets = drawing(
  [-88, -30, 176, 146],
  line(jets, '#8FD8F8', 9, { opacity: 0.85 }),
  line(jets, colors.white, 3.5),
);

export const frog = drawing(
  [-36, -62, 72, 62],
  bothSides((side) => ball(side * 24, -10, 13, 11, tones.leaf)),
  ball(0, -18, 23, 19, tones.leaf),
  oval(0, -13, 13, 11, '#F1FAD2'),
  icon('frog', 0, -42, 52),
);

const crown = [
  [-40, -672, 80, 56],
  [26, -612, 52, 54],
  [-110, -600, 62, 50],
  [-44, -580, 76, 54],
  [24, -534, 52, 36],
  [-92, -526, 52, 32],
] as const;

/**
 * The crown covers the ends of the branches, and the blossoms lie on top. Every third blossom is
 * pink and has the smallest size, 0.75, while the white ones get 0.89 or 1.03.
 */
export const cherryTree = drawing(
  [-186, -740, 276, 740],
  contactShadow(0, 0, 170, 30),
  tube('M-4-380Q-30-450-90-510M2-400Q30-460 30-520', tones.walnut, 20),
  softShape(
    'M-38 0C-16-30-18-120-20-240S-14-440-30-540H0C20-440 18-340 20-240S18-30 40 0Q0 10-38 0Z',
    tones.walnut,
    { reach: 10 },
  ),
  line('M-6-60v-60M6-160v-50M-4-340v-50', tones.walnut.deep, 3, { opacity: 0.3 }),
  foliage(crown, tones.blush),
  scatter([-46, -604, 116, 104], 26, (x, y, index) =>
    blossom(x, y, 0.75 + (index % 3) * 0.14, index % 3 ? colors.white : '#FF93B4', '#FFD45C'),
  ),
);

export const birdhouse = drawing(
  [-52, -104, 132, 108],
  softShape('M-34 0V-58L0-90L34-58V0Z', tones.honey, { reach: 9 }),
  tube('M-44-54L0-96L44-54', tones.sky, 15),
  disc(0, -42, 14, '#6A3848'),
  slab([-44, -8, 116, 12], 5, tones.oak),
  icon('bird', 54, -28, 48),
);
