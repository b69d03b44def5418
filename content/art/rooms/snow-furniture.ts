/*
 * Builds the pieces of the snowy room as constants, once, when the module is loaded. Each drawing
 * gets a box of left, top, width and height, followed by its layers from back to front, so a later
 * layer covers an earlier one. The origin is mostly the middle of the foot, with negative y
 * upwards; the wreath and the pond have it in their middle. Pieces that belong together share an
 * origin and measurements without a common constant, so changing one means checking its partner.
 */
import { colors } from '../palette';
import { at, box, clipped, disc, icon, line, oval, polygon, rounded, shape } from '../svg';
import {
  archPath,
  ball,
  bothSides,
  cycle,
  drawing,
  slab,
  times,
  tube,
  withOpacity,
} from './drawing';
import { snow, snowDrift } from './snow';
import { contactShadow, glow, ovalPath, softShape, type Tone, tones } from './soft';

const ice: Tone = { light: '#EAFBFF', base: '#B4E4FA', deep: '#5E9FDC' };
/**
 * Shared by the cabin's windows and the lamp, so that all of them shine in the same colour.
 */
const lit: Tone = { light: '#FFF8D0', base: '#FFD873', deep: '#EE9A35' };
const coal = '#4B3550';

/**
 * The pane is 9 smaller than the frame on each side, which leaves the visible border. The snow on
 * the sill comes last, because it covers the lowest 8 of the frame and sticks out 8 on both sides.
 */
const litWindow = (x: number, y: number): string =>
  glow(x, y, 78, 0.8) +
  slab([x - 40, y - 40, 80, 80], 12, tones.cream) +
  slab([x - 31, y - 31, 62, 62], 7, lit) +
  line(`M${x} ${y - 31}v62M${x - 31} ${y}h62`, tones.cream.light, 6) +
  slab([x - 48, y + 32, 96, 18], 9, snow);

/**
 * Serves both as the body of the gable and as the clip for its plank lines. Its lower edge at -196
 * lies behind the top log, which starts at -204, so no gap shows between them.
 */
const gable = polygon([
  [-172, -196],
  [0, -340],
  [172, -196],
]);

/** A log cabin whose roof is mostly covered with snow. */
export const cabin = drawing(
  [-212, -392, 424, 392],
  contactShadow(0, 2, 440, 50),
  slab([84, -366, 56, 120], 8, tones.coral),
  slab([74, -384, 76, 28], 14, snow),
  softShape(gable, tones.oak),
  clipped(
    gable,
    times(9, (index) => line(`M${index * 36 - 144} -340v150`, tones.oak.deep, 3, { opacity: 0.3 })),
  ),
  times(6, (row) => slab([-172, -204 + row * 34, 344, 36], 17, tones.walnut)),
  bothSides((side) =>
    times(6, (row) => {
      // The ends of the logs use the same step of 34 as the logs. A log is 36 high and starts at
      // -204, so its middle is at -186. Change the step in both places, or the ends slip off their
      // logs.
      const [x, y] = [side * 164, -186 + row * 34];
      return (
        ball(x, y, 17, 17, tones.oak) +
        line(ovalPath(x, y, 7, 7), tones.oak.deep, 2, { opacity: 0.5 })
      );
    }),
  ),
  softShape(archPath(0, 0, 92, 152), tones.cream, { reach: 7 }),
  softShape(archPath(0, 0, 74, 142), tones.red, { reach: 10 }),
  ball(23, -62, 6, 6, tones.brass),
  bothSides((side) => litWindow(side * 100, -108)),
  ball(0, -256, 27, 27, tones.cream),
  ball(0, -256, 19, 19, lit),
  tube('M-192 -186L0 -346L192 -186', tones.red, 28),
  softShape(
    'M-210 -188Q-222 -206 -200 -226L-22 -378Q0 -396 22 -378L200 -226Q222 -206 210 -188Q190 -176 172 -206Q140 -204 122 -246Q84 -250 66 -294Q26 -298 0 -340Q-26 -298 -66 -294Q-84 -250 -122 -246Q-140 -204 -172 -206Q-190 -176 -210 -188Z',
    snow,
    { reach: 11, shade: 0.4 },
  ),
  bothSides((side) => at(side * 122, 0, snowDrift(160))),
);

/**
 * The berries sit on the middle line of the ring, 21 from the centre. Turning starts at 30
 * degrees, so they land at 30, 90 and so on up to 330, and none is at 180, where the ribbon goes.
 */
export const wreath = drawing(
  [-30, -30, 60, 62],
  tube(ovalPath(0, 0, 21, 21), tones.pine, 16),
  times(6, (index) => at(0, 0, disc(0, -21, 4, tones.red.light), index * 60 + 30)),
  icon('ribbon', 0, 20, 30),
);

export const smoke = drawing(
  [-34, -70, 80, 70],
  withOpacity(
    0.85,
    disc(0, -12, 15, colors.white),
    disc(12, -34, 19, colors.white),
    disc(-8, -52, 14, colors.white),
  ),
);

export const woodpile = drawing(
  [-58, -96, 116, 96],
  contactShadow(0, 2, 140, 24),
  ...[3, 2, 1].map((count, row) =>
    times(count, (index) => {
      // Centres each row round 0: three logs lie at -37, 0 and 37, two at -18.5 and 18.5, one at
      // 0. That puts every log above the gap between two logs of the row below.
      const [x, y] = [(index - (count - 1) / 2) * 37, -19 - row * 30];
      return ball(x, y, 20, 19, tones.walnut) + ball(x, y, 14, 13, tones.oak);
    }),
  ),
  slab([-24, -102, 48, 18], 9, snow),
);

const baubleTones = [tones.red, tones.honey, tones.sky, tones.blush, tones.grape] as const;

/** Decoration that hangs on `fir`, drawn round the same origin. */
export const baubles = drawing(
  [-118, -310, 236, 270],
  times(3, (tier) => {
    // A garland gets 27 narrower per tier, just as the branches of `fir` do, so it stays 28 inside
    // their edge. Its right end is 22 higher than its left one.
    const [half, y] = [112 - tier * 27, -78 - tier * 80];
    return (
      line(`M${-half} ${y}Q0 ${y + 44} ${half * 0.86} ${y - 22}`, tones.brass.base, 5) +
      times(5 - tier, (index) => {
        // The half step puts each bauble in the middle of an equal stretch and none at the ends:
        // five of them hang at 0.1, 0.3, 0.5, 0.7 and 0.9.
        const share = (index + 0.5) / (5 - tier);
        // Finds the point of the garland's curve at `share`. The height is exact; x runs evenly
        // between the ends, which is less than 4 off. The middle bauble of the lowest tier gets x
        // -7.84 and a height of -78 + 22 - 5.5 = -61.5. If the curve changes, these factors must
        // follow.
        const [x, down] = [
          half * (1.86 * share - 1),
          y + 88 * share * (1 - share) - 22 * share ** 2,
        ];
        // A bauble's centre is 12 below the string and its radius is 13, so it just touches the
        // string.
        return (
          glow(x, down + 10, 30, 0.7) + ball(x, down + 12, 13, 13, cycle(baubleTones, index + tier))
        );
      })
    );
  }),
);

/**
 * The glow extends up to 46 beyond the box, which is why the room passes a `reach` of 60 with this
 * drawing.
 */
export const treeStar = drawing(
  [-40, -76, 80, 76],
  glow(0, -38, 84),
  icon('glowing-star', 0, -38, 80),
);

/**
 * The arms come before the body, which hides their inner ends. `hatAndScarf` relies on these
 * measurements: the scarf covers the neck, where the balls overlap between -138 and -119, and the
 * brim crosses the top of the head.
 */
export const snowman = drawing(
  [-112, -226, 224, 226],
  contactShadow(0, 2, 200, 32),
  bothSides((side) =>
    tube(`M${side * 56} -104L${side * 104} -146m${-side * 18} 16l${side * 24} 4`, tones.walnut, 8),
  ),
  ball(0, -68, 78, 70, snow),
  ball(0, -172, 57, 53, snow),
  bothSides(
    (side) =>
      oval(side * 20, -182, 6, 8, coal) +
      disc(side * 20 - 2, -185, 2, colors.white) +
      oval(side * 35, -162, 10, 7, tones.blush.base),
  ),
  line('M-13-152q13 11 26 0', coal, 4),
  softShape('M-4 -175L34 -166L-4 -160Q-10 -168 -4 -175Z', tones.coral, { reach: 4 }),
  times(2, (index) => ball(0, -84 + index * 34, 8, 8, tones.slate)),
);

/** Hat and scarf of `snowman`, drawn round the same origin. */
export const hatAndScarf = drawing(
  [-62, -290, 124, 230],
  at(
    30,
    -124,
    slab([-15, 0, 30, 68], 9, tones.red) + rounded(box(-15, 44, 30, 8), 0, colors.cream),
    -12,
  ),
  softShape(
    'M-54 -142Q0 -122 54 -142Q66 -128 54 -116Q0 -94 -54 -116Q-66 -128 -54 -142Z',
    tones.red,
    {
      reach: 8,
    },
  ),
  softShape('M-50 -208Q-46 -266 0 -266Q46 -266 50 -208Z', tones.jade),
  slab([-57, -220, 114, 25], 12, tones.cream),
  ball(0, -273, 17, 17, tones.cream),
);

/**
 * The ice is smaller than the snow and lies 3 higher, so the bank is 18 wide at the front but only
 * 12 at the back.
 */
export const frozenPond = drawing(
  [-176, -62, 352, 124],
  ball(0, 0, 176, 62, snow),
  softShape(ovalPath(0, -3, 156, 47), ice, { reach: 14, shine: 0.9 }),
  withOpacity(
    0.8,
    line('M-104 6l44-28m-24 34l30-19m110 22l34-22', colors.white, 5),
    line('M-30 20c60 14 90-30 50-34s-30 30 60 8', colors.white, 2),
  ),
);

/**
 * The glow extends 70 beyond the box at the sides, so the room gives this drawing a `reach` of 80.
 */
export const lampPost = drawing(
  [-34, -250, 68, 250],
  contactShadow(0, 2, 80, 18),
  glow(0, -196, 104),
  slab([-6, -170, 12, 170], 5, tones.slate),
  softShape('M-27 -222H27L19 -168H-19Z', lit, { reach: 9 }),
  slab([-23, -172, 46, 11], 5, tones.slate),
  shape('M-34-220L0-246L34-220Z', tones.slate.base),
  softShape('M-32 -224Q0 -272 32 -224Q0 -232 -32 -224Z', snow, { reach: 5, shade: 0.3 }),
  snowDrift(76),
);
