/*
 * Draws the furniture and small things of a bathroom as vector art, built once when the module
 * loads. Most are made by `drawing`, which takes the bounds as left, top, width and height, and
 * then the parts from back to front. Standing things have their floor at y = 0 and extend into
 * negative y, while the mirror, the mat and the porthole are centred on the origin. Bounds are
 * written by hand, so they must be adapted when a part is moved or enlarged.
 */
import { colors } from '../palette';
import { at, box, clipped, disc, line, oval, radial, shape, vertical } from '../svg';
import {
  ball,
  bothSides,
  cycle,
  type Drawing,
  drawing,
  scallopedOvalPath,
  scatter,
  slab,
  times,
  tube,
  wallShadow,
  withOpacity,
} from './drawing';
import { door } from './kitchen-furniture';
import { contactShadow, crease, ovalPath, softShape, type Tone, tones } from './soft';
import { sunsetView } from './window';

const water = vertical([
  [0, '#6FC4EE'],
  [1, '#BDEFFB'],
]);
const foamTone: Tone = { light: '#FFFFFF', base: '#FBFBFF', deep: '#A6B4E6' };
/**
 * Serves both as the tub's shape and as the clip for its pattern, so the waves may run past the
 * sides. It ends at -24, which leaves room for the feet below.
 */
const hull = 'M-222-166H222C222-70 190-24 116-24H-116C-190-24-222-70-222-166Z';

/**
 * The feet come first, so that the hull hides their upper ends. Six waves of 80 cover -240 to 240,
 * with a dot below each crest. The dark oval and the water both end at -143 in front, but at the
 * back the water starts 10 lower, so only the far inner wall is seen.
 */
export const bathtub = drawing(
  [-236, -208, 472, 208],
  contactShadow(0, -4, 500, 56),
  bothSides((side) =>
    at(
      side * 136,
      0,
      softShape('M-22-44H20C14-24 18-14 28-8Q30 2 16 2H0C-8-14-20-24-22-44Z', tones.brass, {
        reach: 7,
      }),
      0,
      1,
      side,
    ),
  ),
  softShape(hull, tones.rose, { reach: 22, shine: 0.7, shade: 0.5 }),
  clipped(
    hull,
    crease('M-230 -146Q0 -100 230 -146', 22, 0.4, tones.rose.deep),
    line(`M-240-80${'q20-18 40 0t40 0'.repeat(6)}`, colors.white, 7, { opacity: 0.6 }),
    withOpacity(
      0.7,
      times(6, (index) => disc(index * 80 - 220, -64, 5, colors.white)),
    ),
  ),
  ball(0, -166, 236, 42, tones.white),
  oval(0, -169, 208, 26, '#C9BBD8'),
  oval(0, -164, 200, 21, water),
  line('M-120-162q24 7 50 0M40-158q30 7 60-2', colors.white, 4, { opacity: 0.8 }),
);

/**
 * Almost clear in the middle and opaque at the edge, so that things behind a bubble show through.
 */
const film = radial([
  [0, '#FFFFFF', 0.1],
  [0.7, '#D9C8FF', 0.3],
  [0.9, '#FFC9E8', 0.7],
  [1, '#FFFFFF', 1],
]);

export const bubble = (x: number, y: number, radius: number): string =>
  disc(x, y, radius, film) +
  line(ovalPath(x, y, radius, radius), '#8FB4EC', 1.5, { opacity: 0.7 }) +
  oval(x - radius * 0.36, y - radius * 0.42, radius * 0.26, radius * 0.18, colors.white);

export const lather = (x: number, y: number, rx: number, ry: number): string =>
  softShape(scallopedOvalPath(x, y, rx, ry, 8), foamTone, { reach: 10, shade: 0.5 });

/**
 * Two heaps with a gap from about -12 to 52 between them. The bubbles come last, to lie over the
 * lather.
 */
export const foam = drawing(
  [-204, -104, 408, 150],
  lather(-110, -44, 52, 34),
  lather(-150, -8, 46, 24),
  lather(-70, -6, 58, 26),
  lather(130, -26, 48, 28),
  lather(96, 2, 44, 18),
  lather(164, -2, 32, 18),
  lather(-124, 26, 24, 16),
  bubble(-52, -66, 17),
  bubble(-168, -56, 12),
  bubble(166, -70, 15),
  bubble(118, -84, 9),
);

export const bubbles = drawing([-44, -60, 88, 84], bubble(-18, 0, 22), bubble(24, -40, 15));

/**
 * The beak is drawn before the head, which covers its right end.
 */
export const rubberDuck = drawing(
  [-54, -92, 112, 98],
  oval(0, 0, 58, 10, colors.white, { opacity: 0.7 }),
  softShape(
    'M-36-38C-10-48 20-34 36-44 46-50 50-58 54-52 60-16 40 4 0 4-40 4-50-20-36-38Z',
    tones.honey,
    { reach: 11 },
  ),
  ball(-45, -56, 15, 8, tones.coral),
  ball(-16, -62, 28, 27, { ...tones.honey, base: '#FFD452' }),
  softShape('M-6-26C8-32 24-26 32-30 30-8 0-6-6-26Z', tones.honey, { reach: 6 }),
  disc(-26, -68, 4.5, colors.ink),
  disc(-27.5, -69.5, 1.6, colors.white),
  oval(-14, -54, 7, 4.5, '#FF8E7E', { opacity: 0.7 }),
);

/**
 * The basin is drawn after the tap, so its rim hides the foot of the pipe. The doors' last
 * arguments mirror each other, as 78 - 62 = 16; change them together.
 */
export const washstand = drawing(
  [-100, -254, 200, 254],
  contactShadow(0, 0, 230, 32),
  bothSides((side) => slab([side * 68 - 9, -24, 18, 26], 6, tones.oak)),
  slab([-90, -156, 180, 140], 14, tones.jade),
  door(box(-80, -140, 78, 112), tones.jade, 62),
  door(box(2, -140, 78, 112), tones.jade, 16),
  slab([-100, -170, 200, 22], 10, tones.oak),
  tube('M14-200V-234Q14-250-2-250T-18-234', tones.brass, 11),
  softShape('M-56-204H56C54-176 40-166 24-166H-24C-40-166-54-176-56-204Z', tones.white, {
    reach: 10,
  }),
  ball(0, -204, 58, 11, tones.white),
  oval(0, -204, 47, 6, water),
);

const glass = vertical(
  [
    [0, '#F4FCFF'],
    [1, '#A9D8F2'],
  ],
  0.5,
);

/**
 * The clip has the same centre and radius as the glass, and cuts off the ends of the two streaks.
 * As the glass sits 1 lower than the dark disc, the dark ring is 4 wide at the top and 2 at the
 * bottom.
 */
export const mirror = drawing(
  [-88, -88, 176, 176],
  wallShadow(ovalPath(0, 0, 84, 84)),
  softShape(scallopedOvalPath(0, 0, 78, 78, 16), tones.honey, { reach: 9, shine: 0.8 }),
  disc(0, 0, 66, tones.brass.deep, { opacity: 0.5 }),
  disc(0, 1, 63, glass),
  clipped(
    ovalPath(0, 1, 63, 63),
    withOpacity(
      0.6,
      line('M-60 30L20-60', colors.white, 20),
      line('M-40 50L50-50', colors.white, 7),
    ),
  ),
);

/**
 * The brushes turn about their feet at y = -6, and the mug then covers their lower parts.
 */
export const toothMug = drawing(
  [-22, -78, 44, 78],
  ...(
    [
      [-9, tones.rose],
      [11, tones.sky],
    ] as const
  ).map(([turn, color]) =>
    at(0, -6, tube('M0 0V-66', color, 6) + slab([2, -69, 9, 19], 3, tones.white), turn),
  ),
  slab([-17, -38, 34, 38], [4, 4, 10, 10], tones.honey),
  disc(0, -19, 6, colors.white, { opacity: 0.8 }),
);

/** A shower head on a pipe that rises from behind the bathtub. */
export const shower = drawing(
  [-40, -330, 214, 330],
  tube('M0 0V-262Q0-320 56-320T112-272', tones.brass, 19),
  slab([-16, -200, 32, 15], 6, tones.brass),
  tube('M-24-84H24', tones.brass, 15),
  ball(-28, -84, 14, 14, tones.rose),
  ball(28, -84, 14, 14, tones.sky),
  softShape('M54-228C58-262 88-276 112-276S166-262 170-228Z', tones.brass, {
    reach: 11,
    shine: 0.9,
  }),
  ball(112, -227, 60, 12, tones.white),
  scatter([112, -227, 48, 7], 16, (x, y) => disc(x, y, 2, tones.sky.deep)),
);

export const showerSpray = drawing(
  [-60, 0, 120, 110],
  times(14, (index) => {
    // Spreads the drops without random numbers, so the picture is the same each time. Index 3
    // gives across 1 and down 111 % 84 + 4 = 31, so its drop starts at x = 21.1. Lower drops lie
    // further out, which makes the spray widen.
    const [across, down] = [(index % 5) - 2, ((index * 37) % 84) + 4];
    return line(`M${across * (18 + down / 10)} ${down}l${across} 16`, '#7CC8F2', 5);
  }),
);

export const curtainRail = drawing(
  [-250, -14, 500, 28],
  tube('M-238 0H238', tones.white, 14),
  bothSides((side) => ball(side * 238, 0, 13, 13, tones.brass)),
);

/**
 * The hem runs from right to left in three waves of 50, from x = 70 to -80.
 */
const sheet = `M-66 14H62L70 380${'q-12 14-25 0t-25 0'.repeat(3)}C-72 250-60 130-66 14Z`;

export const showerCurtain = drawing(
  [-80, -12, 152, 400],
  wallShadow(sheet),
  softShape(sheet, tones.honey, { shade: 0.3 }),
  clipped(
    sheet,
    withOpacity(
      0.85,
      times(36, (index) => {
        // Four dots to a row, with odd rows moved by half a step. Index 5 is in row 1, at x = 40 -
        // 70 + 20 = -10 and y = 80.
        const row = Math.floor(index / 4);
        return disc((index % 4) * 40 - 70 + (row % 2) * 20, 40 + row * 40, 7, colors.white);
      }),
    ),
    times(4, (index) =>
      crease(`M${index * 28 - 42} 10L${index * 34 - 54} 390`, 9, 0.4, tones.honey.deep),
    ),
  ),
  times(5, (index) => line(ovalPath(index * 28 - 58, 5, 5, 15), tones.brass.base, 4)),
);

/**
 * Above the shelves at -98 and -30, 58 and 54 are free, which limits the height of things put
 * there.
 */
export const towelRack = drawing(
  [-98, -176, 196, 176],
  contactShadow(0, 0, 230, 34),
  slab([-84, -160, 168, 140], 6, { light: '#C08A66', base: '#B57A5A', deep: tones.oak.deep }),
  bothSides((side) => slab([side * 84 - 8, -166, 16, 168], 7, tones.oak)),
  slab([-88, -98, 176, 14], 6, tones.oak),
  slab([-88, -30, 176, 14], 6, tones.oak),
  slab([-98, -176, 196, 20], 9, tones.oak),
);

/**
 * Rolls are 48 apart and 48 wide, so they just touch.
 */
export const rolledTowels = drawing(
  [-72, -48, 144, 48],
  times(3, (index) => {
    const color = cycle([tones.rose, tones.white, tones.sky], index);
    const roll = line('M1 1a4 4 0 1 1 4-5a9 9 0 1 1-13-4a15 15 0 0 1 23 10', color.deep, 3, {
      opacity: 0.45,
    });
    return at(index * 48 - 48, -23, ball(0, 0, 24, 23, color) + roll);
  }),
);

export const foldedTowels = drawing(
  [-64, -51, 128, 51],
  times(3, (index) => {
    // Each towel is 18 high but only 16 above the one below, so they overlap by 2 and leave no
    // gap. Each is also 3 narrower at either side.
    const top = -18 - index * 16;
    return (
      slab(
        [index * 3 - 64, top, 128 - index * 6, 18],
        9,
        cycle([tones.grape, tones.honey, tones.jade], index),
      ) + line(`M30 ${top + 3}v12M40 ${top + 3}v12`, colors.white, 4, { opacity: 0.8 })
    );
  }),
);

/**
 * The tufts are scattered over a smaller oval than the light one, so that they stay clear of its
 * edge.
 */
export const bathMat = drawing(
  [-186, -76, 372, 156],
  wallShadow(ovalPath(0, 4, 182, 70)),
  softShape(scallopedOvalPath(0, 0, 174, 64, 26), tones.grape, { reach: 10 }),
  oval(0, 0, 148, 51, '#FFF9F2'),
  oval(0, 0, 134, 44, tones.grape.light),
  withOpacity(
    0.9,
    scatter([0, 0, 122, 38], 26, (x, y) => oval(x, y, 6, 3.4, colors.white)),
  ),
);

/**
 * Drawn once around its own origin, then placed twice with different turns to make a pair.
 */
const slipper = [
  contactShadow(0, 0, 62, 16),
  ball(0, -26, 20, 28, tones.blush),
  bothSides((side) =>
    at(side * 9, -38, ball(0, 0, 7, 17, tones.white) + oval(0, -1, 3, 10, '#FFB3C4'), side * 12),
  ),
  ball(0, -15, 24, 18, tones.white),
  bothSides((side) => disc(side * 9, -17, 2.6, colors.ink)),
  oval(0, -11, 4, 3, tones.rose.base),
].join('');

export const slippers: Drawing = drawing(
  [-56, -58, 112, 64],
  at(-28, 0, slipper, -6),
  at(28, 4, slipper, 7),
);

/**
 * A plain string without bounds, unlike the drawings above. The view is clipped to a radius of 90,
 * and the bars reach 92, so that their ends rest on the dark ring around it.
 */
export const porthole = [
  wallShadow(ovalPath(0, 0, 112, 112)),
  ball(0, 0, 112, 112, tones.white),
  disc(0, 0, 94, tones.white.deep, { opacity: 0.6 }),
  clipped(
    ovalPath(0, 0, 90, 90),
    at(-94, -100, sunsetView(), 0, 0.67),
    shape('M-90 50L10-90h30L-70 70Z', colors.white, { opacity: 0.3 }),
  ),
  tube('M0-92V92M-92 0H92', tones.white, 10),
].join('');
