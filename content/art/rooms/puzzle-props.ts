/*
 * Makes the props that are put on or around the cat of the puzzles. Each is drawn around an origin
 * of its own, and `prop` then places it at a point measured from the cat's, where a negative y is
 * higher up. Functions make props from an icon's name, while constants hold those with artwork of
 * their own. Mud, paint, suds and the towel are lists of two props, one for the head and one for
 * the body, and belong together. `hungTowel` and `umbrella` are plain drawings without a place.
 */
import { colors } from '../palette';
import { at, clipped, disc, icon, line, oval, shape } from '../svg';
import { bubble, lather } from './bathroom-furniture';
import type { Prop } from './cat-rig';
import {
  ball,
  bothSides,
  cycle,
  type Drawing,
  drawing,
  placePart,
  scallopedOvalPath,
  slab,
  times,
  tube,
} from './drawing';
import { smoothKeys } from './parts';
import { contactShadow, shiftTone, softShape, tones } from './soft';

/*
 * Things that the cat of the puzzles wears or gets. The cat stands on the origin, and the top of
 * its head is at -172.
 */

const prop = (
  name: string,
  drawn: Drawing,
  x: number,
  y: number,
  more: Partial<Prop> = {},
): Prop => ({
  ...placePart(name, drawn, x, y),
  ...more,
});

/**
 * The icon is centred half its size above the origin, so its lower edge lies on the origin and
 * callers give the point on which it stands.
 */
const iconDrawing = (name: string, size: number, turn = 0): Drawing =>
  drawing([-size / 2, -size, size, size], icon(name, 0, -size / 2, size, { turn }));

/**
 * The lower edge is at -154, which is 18 below the top of the head, so the thing sits over the
 * head instead of balancing on it.
 */
export const onHead = (name: string, size: number, turn = 0): Prop =>
  prop(name, iconDrawing(name, size, turn), 0, -154, { on: 'head', comes: 'falling' });

/**
 * Stands to the left and 14 lower than the cat's own ground line, which makes it look nearer to
 * the viewer.
 */
export const besideCat = (name: string, size: number, turn = 0): Prop =>
  prop(name, iconDrawing(name, size, turn), -66, 14, { comes: 'falling' });

/**
 * The food goes between the dark inside of the bowl and its front wall. An icon from `inBowl`
 * reaches from -85 to -11, and the wall hides it below about -18 in the middle, so it seems to lie
 * in the bowl.
 */
const dish = (food: string): Drawing =>
  drawing(
    [-52, -92, 104, 100],
    contactShadow(0, 2, 124, 22),
    ball(0, -26, 45, 12, tones.honey),
    oval(0, -25, 37, 8, tones.honey.deep),
    food,
    softShape('M-44-26Q0-10 44-26L50-4Q0 14-50-4Z', tones.honey, { reach: 7 }),
    disc(0, -6, 5, colors.white),
  );

export const bowl = prop('bowl', dish(''), 0, 36);
/**
 * Uses the same point as the empty bowl, so that a filled one appears in exactly the same spot.
 * The prop is named after the food, not after the bowl.
 */
export const inBowl = (name: string): Prop => prop(name, dish(icon(name, 0, -48, 74)), 0, 36);

/** A thought bubble above the cat, with an icon of what it is thinking about. */
export const thoughtBubble = (name: string): Prop =>
  prop(
    `thought-${name}`,
    drawing(
      [-10, -104, 112, 110],
      ball(0, 0, 6, 6, tones.white),
      ball(12, -16, 9, 9, tones.white),
      softShape(scallopedOvalPath(52, -62, 42, 34, 9), tones.white, { reach: 7 }),
      icon(name, 52, -62, 56),
    ),
    52,
    -172,
    { life: { y: smoothKeys(2, 0, 5, 0) } },
  );

/**
 * Both motions last 2 seconds and end on the value they began with, so they can repeat without a
 * jump. The height is at 6, -6 and 6 after 0, 1 and 2 seconds.
 */
export const snow = prop(
  'snow',
  drawing(
    [-116, -110, 232, 200],
    ...(
      [
        [-92, -40, 44],
        [88, -70, 40],
        [-56, -90, 28],
        [98, 6, 28],
        [-90, 50, 30],
      ] as const
    ).map(([x, y, size]) => icon('snowflake', x, y, size)),
  ),
  0,
  -120,
  { life: { y: smoothKeys(2, 6, -6, 6), angle: smoothKeys(2, 0, 3, 0, -3, 0) } },
);

/**
 * Stitches are not clipped, so a path has to stay within the wool it is drawn on.
 */
const knit = (path: string) => line(path, '#FFF3DD', 5, { opacity: 0.9 });

/**
 * The hanging end comes first, then the loop around the neck, then the knot, which covers the
 * place where the two meet.
 */
const scarf = drawing(
  [-52, -14, 104, 78],
  at(
    22,
    8,
    slab([-13, 0, 26, 50], 6, tones.red) +
      knit('M-10 24h20M-10 36h20') +
      line('M-9 50v7M0 50v7M9 50v7', tones.red.base, 5),
    -10,
  ),
  tube('M-40-3Q0 22 40-3', tones.red, 23),
  knit('M-26-3l-6 15M-8 2l-2 16M30-5l7 14'),
  ball(18, 10, 13, 12, tones.red),
);

/**
 * Lies 98 below the top of the head, yet is marked for the head and not for the body.
 */
export const wornScarf = prop('scarf', scarf, 0, -74, { on: 'head' });

/**
 * Makes the blots of one kind of dirt. `flip` mirrors their positions, so that mud and paint do
 * not hit the same spots, and the areas are symmetrical around 0 to fit both.
 */
const blots = (name: string, paints: readonly [string, ...string[]], flip: 1 | -1): Prop[] => {
  // A scalloped blot with a small drop at its lower right. Only the blot's centre is mirrored, not
  // the drop's offset: at x = -22 with radius 14 the drop is at -8, and flipped it is at 22 + 14 =
  // 36.
  const blot = (x: number, y: number, radius: number, index: number) =>
    shape(
      scallopedOvalPath(x * flip, y, radius, radius * 0.8, 5 + (index % 2)),
      cycle(paints, index),
    ) + disc(x * flip + radius, y + radius * 1.2, radius * 0.26, cycle(paints, index));
  // The index runs on from the face to the fur, so the colours do not start again there. With four
  // paints, the blots 0 to 3 all differ and blot 4 has the first colour again.
  return [
    prop(
      `${name}-face`,
      drawing([-60, -60, 120, 100], blot(-22, -36, 14, 0), blot(42, 20, 9, 1)),
      0,
      -118,
      { on: 'head' },
    ),
    prop(
      `${name}-fur`,
      drawing(
        [-60, -70, 120, 76],
        blot(-34, -40, 14, 2),
        blot(14, -14, 12, 3),
        blot(40, -50, 8, 4),
      ),
      0,
      0,
      { on: 'cat' },
    ),
  ];
};

export const mud = blots('mud', ['#8A5A44', '#75483C'], 1);
export const paint = blots('paint', ['#3C9BF2', '#F0567C', '#1FB88C', '#8B66EA'], -1);

export const suds = [
  prop(
    'suds-head',
    drawing(
      [-56, -56, 124, 76],
      lather(0, -4, 34, 17),
      lather(8, -26, 18, 12),
      bubble(52, -34, 12),
      bubble(-42, -30, 9),
    ),
    0,
    -166,
    { on: 'head' },
  ),
  prop(
    'suds-fur',
    drawing(
      [-84, -60, 168, 72],
      bothSides((side) => lather(side * 42, -12, 26, 16)),
      bubble(-72, -44, 11),
    ),
    0,
    0,
    { on: 'cat' },
  ),
];

/**
 * The x values alternate between left and right while each drop is 22 lower than the one before,
 * from -44 to 66. The keys rise twice within the 2 seconds, to -8 each time.
 */
export const drips = prop(
  'drips',
  drawing(
    [-90, -60, 180, 150],
    times(6, (index) =>
      at(
        cycle([-74, 72, -66, 80, -80, 64], index),
        index * 22 - 44,
        shape('M0-12C-11 4-8 11 0 11S11 4 0-12Z', '#6FC4EE') + disc(-2, 3, 2, colors.white),
      ),
    ),
  ),
  0,
  -120,
  { life: { y: smoothKeys(2, 4, -8, 4, -8, 4) } },
);

/**
 * The origin is the middle of the rail. The back half hangs down to 98 and the front half only to
 * 82, so a strip of the back stays visible. The front starts at -10 to cover the rail.
 */
export const hungTowel = drawing(
  [-56, -12, 112, 112],
  tube('M-50 0H50', tones.oak, 11),
  slab([-28, 0, 66, 98], 7, shiftTone(tones.blush, 0.4)),
  slab([-38, -10, 70, 92], [12, 12, 7, 7], tones.blush),
  line('M-34 56h62M-34 68h62', colors.white, 6),
);

/**
 * A cloth whose two ends meet at 4, -34. It is both the shape and the clip of the stripes, which
 * run past its edges.
 */
const cape = 'M-44-80Q0-58 44-80C58-60 64-36 62-14Q30-2 4-34-26 0-62-14C-64-36-58-60-44-80Z';

export const towel = [
  prop(
    'turban',
    drawing(
      [-44, -48, 88, 62],
      softShape('M-40 10C-46-34 46-34 40 10Q0-6-40 10Z', tones.blush, { reach: 9 }),
      line('M-30 2Q-6-8 14-22M4-2Q18-6 28-14', tones.blush.deep, 3, { opacity: 0.5 }),
      ball(8, -30, 16, 13, tones.blush),
    ),
    0,
    -158,
    { on: 'head' },
  ),
  prop(
    'towel',
    drawing(
      [-66, -82, 132, 80],
      softShape(cape, tones.blush, { reach: 9 }),
      clipped(cape, line('M-66-26Q-30-10 2-48M66-26Q34-12 8-44', colors.white, 6)),
    ),
    0,
    0,
    { on: 'cat' },
  ),
];

/**
 * The cloud floats above the head: the longest drops end at 71, which is -191 from the cat's
 * origin and 19 above its head.
 */
export const rain = prop(
  'rain',
  drawing(
    [-76, -56, 152, 130],
    times(7, (index) => line(`M${index * 19 - 56} ${30 + (index % 3) * 12}l-4 17`, '#4F9BE8', 5)),
    softShape(scallopedOvalPath(0, -8, 62, 26, 8), {
      ...tones.slate,
      light: '#E3E4F8',
      base: '#AEB0DA',
    }),
  ),
  0,
  -262,
  { life: { x: smoothKeys(2, -5, 5, -5) } },
);

/**
 * The four scallops of 42 lead back from 84 to -84, so their number and width have to fit the
 * dome's 168.
 */
const dome = `M-84 0C-80-74 80-74 84 0${'q-21-16-42 0'.repeat(4)}Z`;

/**
 * The shaft is painted first and its tip shows above the dome. The coral panels run out to 90,
 * past the edge at 84, and are clipped; the honey colour remains in the middle.
 */
export const umbrella = drawing(
  [-86, -68, 172, 186],
  tube('M0-64V100q0 14-12 14t-12-12', tones.walnut, 7),
  softShape(dome, tones.honey, { reach: 11 }),
  clipped(
    dome,
    bothSides((side) =>
      shape(
        `M0-58Q${side * 36}-44 ${side * 42} 4H${side * 90}Q${side * 80}-66 0-58Z`,
        tones.coral.base,
      ),
    ),
  ),
);

/**
 * Reuses the upright drawing, tilted by 16 degrees. The tilt takes more room, so the area is
 * larger than that of `umbrella`.
 */
export const heldUmbrella = prop(
  'umbrella',
  drawing([-96, -84, 192, 206], at(0, 0, umbrella.svg, -16)),
  -44,
  -186,
  { on: 'cat', behind: true },
);

/**
 * Only the front half of the ring, open at the top.
 */
const hoop = 'M-52-8C-84 22 84 22 52-8';

/**
 * The dashes make two red stripes on the white ring, from 20 to 46 and from 78 to 104 along the
 * hoop. The last gap of 400 is longer than the hoop, so the pattern does not start again. Butt
 * ends keep the first dash, of length 0, invisible and the stripes straight.
 */
export const wornBuoy = prop(
  'buoy',
  drawing(
    [-74, -22, 148, 52],
    tube(hoop, tones.white, 26),
    line(hoop, tones.red.base, 26, {
      'stroke-dasharray': '0 20 26 32 26 400',
      'stroke-linecap': 'butt',
    }),
  ),
  0,
  -44,
  { on: 'cat' },
);
