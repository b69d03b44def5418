/*
 * Builds the study's furniture as vector drawings, computed once when the module loads. Each
 * export hands `drawing` a bounding area, given as x, y, width and height, followed by its layers
 * from back to front, so a later layer covers an earlier one. Coordinates are local and y grows
 * downwards: standing pieces have their foot near y 0, while the portrait is centred on the origin
 * and the mobile hangs down from it. Room code chooses where that origin lands, so shifting a
 * drawing within its own coordinates also shifts it in the room.
 */
import { softStar } from '../effects';
import { grandmother } from '../grandmother';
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
import { door } from './kitchen-furniture';
import { framedPicture } from './living-room-furniture';
import { contactShadow, crease, roundedPath, softShape, type Tone, tones } from './soft';

/**
 * The rails lean 36 to the left over a rise of 380, which is about 5.7 for every 60, so stepping
 * each rung by 5.6 keeps it on them. Rung 5 starts at x -33, y -346. The rails come last and cover
 * the rung ends.
 */
export const ladder = drawing(
  [-46, -392, 116, 392],
  contactShadow(28, 0, 120, 20),
  times(6, (rung) => tube(`M${-5 - rung * 5.6} ${-46 - rung * 60}h62`, tones.honey, 12)),
  tube('M0-4L-36-384M62-4L26-384', tones.honey, 14),
);

const chimney = box(-116, -216, 232, 206);
/**
 * One path serves as the cream surround, the dark opening and the clip for the inner shadow, so
 * the three stay aligned when the size changes.
 */
const firebox = archPath(0, -16, 140, 156);

/**
 * The bricks are clipped to the chimney because the courses overrun it. The cream tube is 24 wide
 * and centred on the arch, so the dark fill painted after it hides the inner half and leaves a rim
 * of 12. The stone base and the mantel go on last to cover the raw edges.
 */
export const hearth = drawing(
  [-134, -238, 268, 244],
  contactShadow(0, 2, 310, 36),
  slab([-116, -216, 232, 206], 8, tones.coral),
  clipped(
    roundedPath(chimney, 8),
    withOpacity(
      0.55,
      times(7, (row) => {
        const y = -190 + row * 29;
        // Joints rise 29 from the course line to the one above. Odd rows shift by half a brick:
        // row 0 has joints at -112, -56, 0, 56 and 112, row 1 at -84 to 140, where the last falls
        // outside the chimney and is clipped away.
        const joints = times(5, (column) => `M${column * 56 - 112 + (row % 2) * 28} ${y}v-29`);
        return line(`M-116 ${y}h232${joints}`, '#FFE9D6', 3.5);
      }),
    ),
  ),
  tube(firebox, tones.cream, 24),
  shape(firebox, '#4A2440'),
  clipped(firebox, crease('M-70 -16V-130Q0 -210 70 -130', 30, 0.6, '#2B1433')),
  slab([-130, -20, 260, 26], 10, tones.stone),
  slab([-134, -238, 268, 28], 11, tones.white),
);

/**
 * The two logs cross, and the pale balls cover the lower end of each as its sawn face.
 */
export const logs = drawing(
  [-54, -34, 108, 34],
  tube('M-44-10L42-24', tones.walnut, 20),
  tube('M44-10L-42-24', tones.walnut, 20),
  bothSides((side) => ball(side * 45, -10, 9, 10, tones.oak)),
);

const flame =
  'M0 0C-44 0-50-38-32-66-28-54-22-52-18-50-22-78-8-98 6-108 6-84 26-78 26-56 32-58 34-64 36-70 52-36 42 0 0 0Z';

/**
 * Three copies of one flame are nested by scaling them about the origin, so they share a base
 * line. The middle copy has a negative horizontal scale, which mirrors it and keeps its tips from
 * lining up with the outer flame.
 */
export const fire = drawing(
  [-46, -108, 92, 108],
  shape(
    flame,
    vertical([
      [0, '#FF7A52'],
      [1, '#FFA63C'],
    ]),
  ),
  at(0, 0, shape(flame, '#FFD451'), 0, 0.68, -0.68),
  at(0, 0, shape(flame, '#FFF6C8'), 0, 0.36),
);

/**
 * Drawn on a square of 100 by 100 measured from its top left corner, unlike the other drawings
 * here. The blue oval goes before the panda icon, so the head overlaps the body.
 */
const oldPhoto = [
  rounded(box(0, 0, 100, 100), 0, '#FFE9C8'),
  scatter([50, 30, 52, 30], 22, (x, y) => disc(x, y, 2, '#FFC14F')),
  at(8, 20, grandmother, 0, 0.5),
  oval(74, 106, 20, 24, tones.sky.base),
  icon('panda', 74, 72, 38, { turn: -8 }),
].join('');

export const portrait = drawing(
  [-86, -86, 172, 172],
  framedPicture(box(-86, -86, 172, 172), tones.brass, oldPhoto),
);

const heavens = vertical([
  [0, '#3F4296'],
  [0.65, '#8573C6'],
  [1, '#E2A9C9'],
]);
const pane = archPath(0, -22, 152, 290);

/**
 * The frame exceeds the pane by 18 at the sides and top. Sky details are clipped to the pane
 * because the hills run to 80 either side while the glass ends at 76. Of the 22 scattered points,
 * indexes 0, 4, 8, 12, 16 and 20 become stars and the rest dots. Glazing bars and sill follow,
 * hiding the lower edges.
 */
export const starryWindow = drawing(
  [-104, -330, 208, 330],
  wallShadow(archPath(0, -6, 188, 324)),
  softShape(archPath(0, -10, 188, 320), tones.white, { reach: 10, shade: 0.3 }),
  shape(pane, heavens),
  clipped(
    pane,
    scatter([0, -190, 84, 124], 22, (x, y, index) =>
      index % 4 ? disc(x, y, 1.8, '#FFF6D8') : softStar(x, y, 7, '#FFEDB4'),
    ),
    line('M56-200L22-166', '#FFF6D8', 3, { opacity: 0.6 }),
    softStar(20, -164, 9, '#FFF6D8'),
    shape('M-80-52q40-36 84-10t80-12V0H-80Z', '#5F5CA6'),
  ),
  tube('M0-312V-24M-76-226H76M-76-122H76', tones.white, 9),
  slab([-104, -24, 208, 24], 10, tones.white),
);

/**
 * The barrel is drawn level and then turned by -32 degrees as a group, which lifts the lens end.
 * Its far corner at 102, -33 lands about 82 above the pivot, at y -286, just inside the area's top
 * of -290. A steeper tilt needs a taller area. The brass ball hides the joint with the tripod.
 */
export const telescope = drawing(
  [-92, -290, 196, 290],
  contactShadow(0, -2, 190, 30),
  tube('M0-170L6-16', tones.walnut, 12),
  tube('M-4-170L-62-4M4-170L62-4M-36-76H36', tones.oak, 13),
  at(
    0,
    -204,
    [
      slab([-100, -10, 40, 20], 6, tones.brass),
      slab([-70, -19, 70, 38], 8, tones.white),
      slab([-14, -27, 104, 54], 10, tones.sky),
      slab([-20, -29, 14, 58], 6, tones.brass),
      slab([80, -33, 22, 66], 8, tones.brass),
      softStar(36, 0, 13, '#FFF3C4'),
    ].join(''),
    -32,
  ),
  ball(0, -172, 17, 17, tones.brass),
);

/**
 * Centre x, centre y, radius and tone of the outer planets; `as const` keeps these as tuples, so
 * destructuring gives numbers and a tone rather than a union.
 */
const planets = [
  [-104, 96, 21, tones.coral],
  [-52, 160, 17, tones.jade],
  [56, 170, 20, tones.sky],
  [104, 104, 15, tones.rose],
] as const;

/**
 * Each thread starts on the curved rod, whose height is close to 24 + x²/480: at x 104 that gives
 * about 46.5, at x 56 about 30.5. Change the rod's curve and this formula must follow. The ringed
 * planet is layered as back half of the ring, ball, front half, so the ring seems to pass round
 * it.
 */
export const planetMobile = drawing(
  [-128, -8, 256, 200],
  line(
    `M0 0V96${planets.map(([x, y]) => `M${x} ${24 + (x * x) / 480}V${y}`).join('')}`,
    colors.white,
    3,
  ),
  tube('M-108 48Q0 0 108 48', tones.oak, 9),
  ball(0, 0, 8, 8, tones.brass),
  ...planets.map(([x, y, radius, color]) => ball(x, y, radius, radius, color)),
  at(
    0,
    106,
    tube('M-52 0a52 13 0 0 1 104 0', tones.grape, 8) +
      ball(0, 0, 33, 33, tones.honey) +
      tube('M-52 0a52 13 0 0 0 104 0', tones.grape, 8),
    -16,
  ),
);

/**
 * The top is painted after the legs, drawer and cupboard, so it hides their upper ends. Its
 * visible surface lies between y -166 and -136, the band in which things standing on the desk need
 * their foot.
 */
export const desk = drawing(
  [-164, -166, 328, 166],
  contactShadow(0, -2, 370, 44),
  tube('M-136-110L-142-6', tones.oak, 19),
  bothSides((side) => slab([92 + side * 40 - 8, -22, 16, 24], 6, tones.walnut)),
  slab([-148, -126, 200, 38], 8, tones.oak),
  ball(-52, -102, 7, 7, tones.brass),
  slab([34, -126, 116, 112], 10, tones.oak),
  door(box(42, -112, 100, 44), tones.jade, 50),
  door(box(42, -65, 100, 44), tones.jade, 50),
  softShape(
    'M-138-166H138Q146-166 150-160L164-130H-164L-150-160Q-146-166-138-166Z',
    { ...tones.oak, base: '#F0BC88' },
    { reach: 6 },
  ),
  slab([-166, -136, 332, 18], 8, tones.oak),
);

/**
 * The pale oval sits behind the shade and shows only below its rim, as the lit underside. The
 * shade also covers the top of the pole.
 */
export const deskLamp = drawing(
  [-52, -124, 104, 124],
  contactShadow(0, 0, 80, 16),
  ball(0, -7, 28, 9, tones.brass),
  tube('M0-10V-90', tones.brass, 9),
  oval(0, -80, 42, 8, '#FFF6C8'),
  softShape('M-52-84C-50-116-32-124 0-124S50-116 52-84Q0-76-52-84Z', tones.jade, {
    reach: 11,
    shine: 0.9,
  }),
  line('M28-80v24', tones.brass.base, 2.5),
  disc(28, -54, 4, tones.brass.base),
);

const lacquer: Tone = { light: '#C3A6EE', base: '#8D6BCB', deep: '#462C84' };

/**
 * White keys are 14.8 wide on a step of 16 and run evenly from -127.4 to 127.4. Black key n is
 * centred on the gap after white key n: n 0 spans -116.5 to -107.5 round the gap at -112. Numbers
 * 2, 6, 9 and 13 are left out, giving the usual groups of two and three, 11 black keys in all.
 */
export const piano = drawing(
  [-142, -232, 284, 232],
  contactShadow(0, -2, 320, 40),
  slab([-128, -220, 256, 208], 14, lacquer),
  line(roundedPath(box(-108, -198, 216, 62), 12), tones.brass.base, 3),
  line(roundedPath(box(-92, -72, 184, 42), 10), lacquer.deep, 3, { opacity: 0.4 }),
  times(3, (index) => ball(index * 24 - 24, -12, 8, 6, tones.brass)),
  bothSides((side) => slab([side * 122 - 11, -96, 22, 98], 9, lacquer)),
  slab([-142, -128, 284, 48], 12, lacquer),
  times(16, (key) => rounded(box(key * 16 - 127.4, -124, 14.8, 32), 3, '#FFFDF6')),
  times(15, (key) =>
    key % 7 === 2 || key % 7 === 6
      ? ''
      : rounded(box(key * 16 - 116.5, -125, 9, 20), 2.5, colors.ink),
  ),
  slab([-136, -232, 272, 20], 9, lacquer),
);

/**
 * The point x, y is the centre of the head, so scaling or placing a note leaves its head where it
 * was put.
 */
const note = (x: number, y: number, color: string): string =>
  oval(x, y, 4.6, 3.6, color) + line(`M${x + 4} ${y}v-14l6 4`, color, 2);

/**
 * Each page takes notes 0 and 1 near its upper pair of lines, at y -8 and -13, and notes 2 and 3
 * near the lower pair, at 16 and 19. The brass ledge covers the bottom of both tilted pages.
 */
export const sheetMusic = drawing(
  [-62, -74, 124, 74],
  bothSides((side) =>
    at(
      side * 29,
      -38,
      [
        slab([-29, -34, 58, 68], 4, tones.cream),
        line('M-21-16h42M-21-8h42M-21 12h42M-21 20h42', tones.cream.deep, 1.6),
        times(4, (index) =>
          note((index % 2) * 20 - 13, index < 2 ? -8 - index * 5 : 10 + index * 3, colors.ink),
        ),
      ].join(''),
      side * 3,
    ),
  ),
  slab([-62, -8, 124, 9], 4, tones.brass),
);

export const musicNotes = drawing(
  [-44, -56, 92, 70],
  times(2, (index) =>
    at(
      index * 48 - 28,
      -index * 18,
      note(0, 0, cycle([tones.rose.base, tones.honey.base], index)),
      0,
      2.4,
    ),
  ),
);

/**
 * The arm bends round the right side with a radius of 54, slightly more than half the icon's size
 * of 100, so it stays visible beyond the globe.
 */
export const globe = drawing(
  [-54, -132, 112, 132],
  ball(0, -7, 32, 9, tones.walnut),
  tube('M0-10V-28M24-126A54 54 0 0 1-24-32', tones.brass, 8),
  icon('globe-showing-asia-australia', 0, -79, 100),
);
