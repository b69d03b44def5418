/*
 * Draws things for a waterside scene: a bridge with its railing, a boat and its canopy, a jetty,
 * plants, fish and lamps. Outlines that are needed more than once are kept as path strings, so
 * that a fill, a clip and an edge line match. Within a drawing, later shapes cover earlier ones.
 * Things on the water bring their own ripples or shadow, while trees and lamps on land stand on a
 * contact shadow.
 */
import { colors } from '../palette';
import { at, clipped, disc, line, oval, shape } from '../svg';
import { ball, bothSides, cycle, drawing, slab, times, tube, withOpacity } from './drawing';
import { foliage, vine } from './plants';
import { contactShadow, glow, ovalPath, softShape, type Tone, tones } from './soft';

const ripple = (x: number, y: number, radius: number): string =>
  line(ovalPath(x, y, radius, radius * 0.16), colors.white, 3.5, { opacity: 0.55 });

/**
 * The upper edge of the bridge, left open so that it can be drawn as a line. The outline of the
 * stone body and both rails of the railing are made from it.
 */
const deck = 'M-282-40C-190-60-150-196 0-196S190-60 282-40';
const vault = (radius: number) => `M${-radius} 0a${radius} ${radius} 0 0 1 ${2 * radius} 0`;
/**
 * Closes the body below the deck and leaves out a half circle with radius 122 for the water. The
 * ring of stones is drawn along radius 137 with width 32, so it starts at 121, right at the edge
 * of this hole.
 */
const span = `${deck}V0H122a122 122 0 0 0-244 0H-282Z`;

/**
 * Odd rows of bricks are shifted by 28, half a brick. Eleven joints from -75 to 75 degrees divide
 * the ring of the arch. The deck comes last and covers the upper edge of the clipped stonework.
 */
export const bridge = drawing(
  [-286, -206, 572, 210],
  line('M-138 4a138 64 0 0 0 276 0', colors.white, 24, { opacity: 0.3, 'stroke-linecap': 'butt' }),
  softShape(span, tones.stone, { reach: 12 }),
  clipped(
    span,
    withOpacity(
      0.25,
      times(7, (row) =>
        line(
          `M-290 ${-row * 28}h580${times(11, (column) => `M${column * 56 - 280 + (row % 2) * 28} ${-row * 28}v-28`)}`,
          tones.stone.deep,
          2.5,
        ),
      ),
    ),
    tube(vault(137), tones.cream, 32),
    times(11, (index) =>
      at(0, 0, line('M0-124V-152', tones.cream.deep, 2.5, { opacity: 0.6 }), index * 15 - 75),
    ),
  ),
  tube(deck, tones.white, 18),
);

/** Where the posts stand on the bridge, to the right of its middle. The left half mirrors them. */
const posts = [
  [36, -194],
  [104, -168],
  [166, -114],
  [222, -66],
  [272, -44],
] as const;

/**
 * The rails are the line of the deck, raised by 42 and 22. The posts do not follow it by
 * themselves: their heights are written down in `posts` and must be adapted when the deck changes.
 */
export const railing = drawing(
  [-286, -262, 572, 222],
  at(0, -42, tube(deck, tones.red, 11)),
  at(0, -22, tube(deck, tones.red, 6)),
  ...posts.map(([x, y]) =>
    bothSides(
      (side) =>
        slab([side * x - 7, y - 54, 14, 52], 5, tones.red) +
        ball(side * x, y - 58, 9, 9, tones.brass),
    ),
  ),
);

export const lanternPole = drawing(
  [-8, -190, 66, 190],
  tube('M0 0V-166Q0-184 20-184H50', tones.walnut, 9),
);

/**
 * The upper edge, from -196, -78 to 200, -86, is repeated as the cream rim of the boat, so both
 * curves must be changed together.
 */
const hull = 'M-196-78C-140-50 130-50 200-86 186-30 150 0 100 0H-104C-150 0-184-30-196-78Z';

/**
 * The origin lies on the water line. The inside, the far rim and the seats come before the hull,
 * which hides their lower parts. The oar runs 66 to the left over a height of 120, which is about
 * 29 degrees, the turn of its blade.
 */
export const boat = drawing(
  [-200, -112, 404, 134],
  oval(0, 6, 170, 18, '#2F6FB6', { opacity: 0.25 }),
  ripple(0, 0, 180),
  shape('M-194-78C-130-96 130-100 198-86 130-30-140-30-194-78Z', tones.walnut.base),
  tube('M-194-78C-130-96 130-100 198-86', tones.oak, 9),
  tube('M-120-86l-8 30M130-88l8 28', tones.oak, 13),
  softShape(hull, tones.oak, { reach: 13 }),
  clipped(
    hull,
    line('M-200-52C-140-26 130-26 204-58', tones.sky.base, 12),
    line('M-200-30C-140-6 130-6 204-36', tones.oak.deep, 2.5, { opacity: 0.35 }),
  ),
  tube('M-196-78C-140-50 130-50 200-86', tones.cream, 11),
  tube('M150-112L84 8', tones.walnut, 7),
  at(88, 0, slab([-10, -22, 20, 44], 9, tones.walnut), 29),
);

const hood = 'M-70 0C-76-70-52-104-20-104H62C96-104 104-60 100-2Q20 6-70 0Z';

export const boatCanopy = drawing(
  [-108, -108, 214, 112],
  softShape(hood, tones.slate, { reach: 13 }),
  clipped(
    hood,
    withOpacity(
      0.35,
      times(7, (row) => line(`M-80 ${-96 + row * 15}h190`, tones.slate.light, 2.5)),
    ),
  ),
  shape('M-104-2C-106-70-80-104-50-104S-8-70-10 2Z', '#4A3558'),
  glow(-56, -36, 44, 0.8),
  tube(
    'M-104-2C-106-70-80-104-50-104S-8-70-10 2M4-104C36-104 46-60 44 2M62-104C96-104 104-60 100-2',
    tones.brass,
    7,
  ),
);

const deckBoards = 'M-78-150H86L130-14H-116Z';

/**
 * The far posts come before the boards and the near ones after them. They stand round 4 and 7
 * because the two ends of the deck have different middles.
 */
export const jetty = drawing(
  [-122, -186, 258, 200],
  bothSides(
    (side) =>
      ripple(4 + side * 88, -108, 26) + slab([4 + side * 88 - 10, -186, 20, 78], 8, tones.walnut),
  ),
  softShape(deckBoards, tones.oak, { reach: 6 }),
  clipped(
    deckBoards,
    times(6, (row) => {
      // The gaps between the boards widen towards the viewer, from 17.9 to 25.1, which gives
      // depth. The last line is at -26.5, above the front edge.
      const y = -134 + row * 17 + row * row * 0.9;
      return (
        line(`M-130 ${y}h270`, tones.oak.deep, 3, { opacity: 0.4 }) +
        line(`M-130 ${y + 3}h270`, colors.white, 2, { opacity: 0.35 })
      );
    }),
  ),
  slab([-120, -18, 254, 18], 7, tones.oak),
  bothSides(
    (side) =>
      contactShadow(7 + side * 116, 14, 56) +
      slab([7 + side * 116 - 12, -66, 24, 80], 10, tones.walnut) +
      tube(`M${side * 116 - 4} -44h22m-22 8h22`, tones.cream, 6),
  ),
);

export const streetLamp = drawing(
  [-40, -318, 80, 318],
  contactShadow(0, 0, 64, 14),
  tube('M0-6V-236', tones.jade, 13),
  slab([-15, -40, 30, 40], [12, 12, 4, 4], tones.jade),
  shape('M-28-288H28L19-236H-19Z', '#FFF3B8'),
  tube('M-28-288L-19-236H19L28-288M0-288V-236', tones.jade, 5),
  softShape('M-38-284Q-10-296 0-314 10-296 38-284Z', tones.jade, { reach: 6 }),
  ball(0, -313, 5, 5, tones.brass),
);

/**
 * The red bands are arcs of the same radius and width as the ring. Their ends are butt so that
 * they do not run on round over the white.
 */
export const lifebuoy = drawing(
  [-42, -42, 84, 84],
  tube(ovalPath(0, 0, 30, 30), tones.white, 23),
  times(4, (quarter) =>
    at(
      0,
      0,
      line('M-10-28.3A30 30 0 0 1 10-28.3', tones.red.base, 23, { 'stroke-linecap': 'butt' }),
      quarter * 90 + 45,
    ),
  ),
  line('M-32-8A33 33 0 0 1-8-32', colors.white, 4, { opacity: 0.6 }),
);

/**
 * Rod and line must both end at -122, -144. The float hangs straight below and covers the line's
 * lower part.
 */
export const fishingRod = drawing(
  [-136, -150, 150, 176],
  line('M-122-144V6', colors.white, 2),
  ripple(-122, 16, 20),
  ball(-122, 8, 8, 10, tones.red),
  tube('M6 0Q-36-110-122-144', tones.honey, 7),
  tube('M6 0L-8-34', tones.walnut, 11),
  ball(0, -36, 9, 9, tones.white),
);

/**
 * Nine veins with steps of 0.7 radians make 6.3, about one full turn. Their height is scaled by
 * 0.29 instead of 0.8, to fit the flat oval.
 */
const pad = (x: number, y: number, radius: number, color: Tone): string =>
  ripple(x, y + 6, radius + 8) +
  ball(x, y, radius, radius * 0.38, color) +
  withOpacity(
    0.6,
    times(9, (vein) =>
      line(
        `M${x} ${y}l${Math.round(Math.cos(vein * 0.7) * radius * 0.8)} ${Math.round(Math.sin(vein * 0.7) * radius * 0.29)}`,
        color.light,
        2.5,
      ),
    ),
  );

/**
 * Listed from the far pads to the near ones, so that a nearer pad overlaps those behind it.
 */
export const lilyPads = drawing(
  [-138, -66, 280, 118],
  pad(-76, -42, 52, tones.pine),
  pad(34, -34, 46, tones.leaf),
  pad(104, 4, 36, tones.pine),
  pad(-84, 14, 50, tones.leaf),
  pad(14, 26, 60, tones.leaf),
);

const carp = 'M-44 0C-36-20 6-20 34-4L56-16Q50 0 56 16L34 4C6 18-36 18-44 0Z';

/**
 * One outline serves as shadow, body and clip, so the patches cannot spill over the edge. The fins
 * come before the body, which hides where they begin. `patch` is the colour of the spots.
 */
export const koi = (color: Tone, patch: string) =>
  drawing(
    [-46, -26, 104, 52],
    at(3, 9, shape(carp, '#2F6FB6', { opacity: 0.25 })),
    bothSides((side) => at(-12, side * 16, oval(0, 0, 12, 6, color.light), side * 40)),
    softShape(carp, color, { reach: 7 }),
    clipped(carp, oval(-16, -6, 12, 10, patch), oval(14, 4, 10, 8, patch)),
    bothSides((side) => disc(-33, side * 6, 2.4, colors.ink)),
  );

export const floatingLamp = drawing(
  [-30, -44, 60, 50],
  glow(0, -18, 60),
  ripple(0, 2, 34),
  slab([-17, -42, 34, 38], 5, { light: '#FFF8D6', base: '#FFE08A', deep: '#F09A4A' }),
  glow(0, -20, 18),
  times(5, (index) => at((index - 2) * 9, 2, ball(0, -9, 7, 12, tones.rose), (index - 2) * 26)),
);

export const willow = drawing(
  [-84, -500, 260, 500],
  contactShadow(0, 0, 130, 24),
  softShape(
    'M-30 0C-6-60-30-160-10-260S10-380 16-420H44C36-350 24-300 22-240S14-60 34 0Q0 8-30 0Z',
    tones.walnut,
    { reach: 9 },
  ),
  tube('M14-300Q60-340 100-400M4-310Q-20-350-36-400', tones.walnut, 14),
  foliage(
    [
      [44, -456, 70, 36],
      [-26, -420, 46, 32],
      [114, -416, 50, 32],
      [42, -408, 56, 28],
    ],
    tones.leaf,
  ),
);

/**
 * The two lists have four and five entries, so a pair of start and length would repeat only after
 * 20 shoots. The ten here all differ.
 */
export const willowShoots = drawing(
  [-92, -8, 272, 250],
  times(10, (index) =>
    vine(
      index * 26 - 72,
      cycle([0, 10, 16, 6], index),
      cycle([190, 130, 210, 110, 160], index),
      0.8,
    ),
  ),
);

/**
 * Position and turn grow together, from -24 to 24, so the leaves spread like a fan from a narrow
 * foot. Sizes repeat as 1, 0.88 and 0.76. The stalks stand in front.
 */
export const reeds = drawing(
  [-66, -190, 132, 190],
  times(7, (index) =>
    at(
      (index - 3) * 8,
      0,
      shape(
        'M-6 0C-10-50-2-100 10-132 6-90 6-50 6 0Z',
        index % 2 ? tones.leaf.base : tones.pine.base,
      ),
      (index - 3) * 8,
      1 - (index % 3) * 0.12,
    ),
  ),
  times(3, (index) =>
    at(
      (index - 1) * 12,
      0,
      line('M0 0V-186', tones.leaf.base, 4) + slab([-8, -174, 16, 50], 8, tones.walnut),
      (index - 1) * 11,
      index === 1 ? 1 : 0.86,
    ),
  ),
);

/**
 * The string and the tail come first, and the kite covers their upper ends. The bows stay outside
 * the group that is turned by 9 degrees and have their own turn of 12.
 */
export const kite = drawing(
  [-110, -70, 174, 256],
  line('M0 0Q-30 150-136 216', colors.white, 2, { opacity: 0.9 }),
  line('M-10 66C-30 100 30 110 6 156', tones.rose.base, 3),
  times(3, (index) =>
    at(
      cycle([-13, 8, 10], index),
      90 + index * 28,
      shape(
        'M-13-8L13 8V-8L-13 8Z',
        cycle([tones.honey.base, tones.sky.base, tones.jade.base], index),
      ),
      12,
    ),
  ),
  at(
    0,
    0,
    [
      softShape('M0-68L54-14L0 68L-54-14Z', tones.rose, { reach: 8 }),
      shape('M0-68L54-14H0Z', tones.honey.base),
      shape('M0 68L-54-14H0Z', tones.sky.base),
      tube('M0-68V68M-54-14H54', tones.cream, 5),
    ].join(''),
    9,
  ),
);
