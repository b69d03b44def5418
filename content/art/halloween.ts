/*
 * Builds SVG text for the Halloween event: scenery for wide pictures, and pinatas with the things
 * that go with them. Scenery functions take sizes in picture units and a ground line, and repeat
 * houses, stars or flags until the width is filled. The pinatas are strings drawn round 0, 0, most
 * of their bodies made by crepe, and pinataPicture moves them into a frame. Parts are joined in
 * painting order, so what stands first ends up at the back.
 */
import type { Picture } from './picture';
import { at, box, clipped, disc, icon, line, oval, radial, rounded, shape, vertical } from './svg';

/* Pictures of the Halloween event: the pumpkin night, and five pinatas made of crepe paper. */

const WHITE = '#FFFFFF';
const INK = '#3A1B4A';
const LAMP = '#FFE27A';

/** Returns a number from 0 to 1 that looks random, but is the same in every build. */
const scatter = (index: number, salt: number): number =>
  Math.abs(Math.sin(index * 37.719 + salt * 11.131) * 24634.6345) % 1;

/**
 * The colour holds its strength up to 0.3 of the radius and then fades to nothing at the rim, so
 * the disc shows no edge.
 */
const halo = (x: number, y: number, radius: number, color: string, opacity: number): string =>
  disc(
    x,
    y,
    radius,
    radial([
      [0.3, color, opacity],
      [1, color, 0],
    ]),
  );

/**
 * Draws a sky from plum at the top to a pumpkin-coloured glow at the horizon, which is at `ground`.
 */
export function halloweenSky(width: number, height: number, ground: number): string {
  // Gradient stops are shares of the whole height, so the ground line is divided by it. With a
  // height of 340 and the ground at 255, the stops lie at about 0.41 and 0.75. The ground must not
  // be lower than the height.
  const dusk = vertical([
    [0, '#3B1A5C'],
    [(0.55 * ground) / height, '#8A3A92'],
    [ground / height, '#FF9A5A'],
  ]);
  // One star for every 16 units of width, so 666 gives 42. The factor 0.7 keeps them out of the
  // glow near the horizon.
  const stars = Array.from({ length: Math.round(width / 16) }, (_, index) =>
    disc(scatter(index, 1) * width, scatter(index, 2) * ground * 0.7, 1.2 + (index % 3), LAMP, {
      opacity: 0.25 + 0.5 * scatter(index, 3),
    }),
  );
  return [rounded(box(0, 0, width, height), 0, dusk), ...stars].join('');
}

/**
 * The spots are given as shares of the radius, so they grow with the moon: at radius 60 the first
 * lies 30 left of and 24 above the middle, with radius 9.6.
 */
export const harvestMoon = (x: number, y: number, radius: number): string =>
  halo(x, y, 1.7 * radius, '#FFD98A', 0.55) +
  disc(
    x,
    y,
    radius,
    vertical([
      [0, '#FFF7D6'],
      [1, '#FFD98F'],
    ]),
  ) +
  [
    [-0.5, -0.4, 0.16],
    [0.55, -0.2, 0.2],
    [-0.3, 0.55, 0.12],
  ]
    .map(([dx = 0, dy = 0, size = 0]) =>
      disc(x + dx * radius, y + dy * radius, size * radius, '#F2BE70', { opacity: 0.35 }),
    )
    .join('');

/** Draws the lane's crooked houses with lit windows, and a meadow in front of them. */
export function housesBehindMeadow(width: number, ground: number, height: number): string {
  // The extra house closes the right edge. At a width of 666 there are 8, the last centred at 682
  // with its roof starting near 634.
  const houses = Array.from({ length: Math.ceil(width / 96) + 1 }, (_, index) => {
    const tall = 46 + 50 * scatter(index, 4);
    // The walls go 20 below the ground line. The meadow's edge is at most 8 below it, so a house
    // tilted by up to 5 degrees still shows no gap underneath. Every third window, from the first
    // on, is nearly dark.
    const house =
      shape(`M-36 20V${-tall}H-48L0 ${-tall - 44}L48 ${-tall}H36V20Z`, '#55266F') +
      rounded(box(-9, 8 - tall, 18, 24), 8, LAMP, { opacity: index % 3 ? 0.9 : 0.25 });
    return at(index * 96 + 10, ground, house, 10 * scatter(index, 5) - 5);
  });
  const meadow = vertical([
    [0, '#6E3A94'],
    [1, '#3F1D60'],
  ]);
  // The control point at ground - 34 lifts the middle of the hill to ground - 13, not to the
  // control point itself.
  const hill = `M0 ${ground + 8}Q${width / 2} ${ground - 34} ${width} ${ground + 8}V${height}H0Z`;
  return houses.join('') + shape(hill, meadow);
}

export const jackOLantern = (x: number, y: number, size: number, turn = 0): string =>
  halo(x, y, size, '#FFB03B', 0.5) + icon('jack-o-lantern', x, y, size, { turn });

/** Flags on a string across the picture. */
export function bunting(width: number, y: number, sag: number): string {
  // A width below 28 rounds to 0 and gives a string without flags; the division by count is then
  // not reached.
  const count = Math.round(width / 56);
  const flags = Array.from({ length: count }, (_, index) => {
    const share = (index + 0.5) / count;
    const color = ['#FFA62B', '#C6ABFF', '#6BE3BB'][index % 3] ?? LAMP;
    const flag = shape('M-19 0H19L0 40Z', color);
    // The y follows the same curve as the string below, whose control point hangs 2 * sag down.
    // Halfway, 4 * 0.5 * 0.5 makes exactly one sag. The turn runs from nearly 13 to nearly -13
    // degrees, so the flags lean with the slope.
    return at(share * width, y + 4 * sag * share * (1 - share), flag, (0.5 - share) * 26);
  });
  return line(`M0 ${y}Q${width / 2} ${y + 2 * sag} ${width} ${y}`, '#F6D9B0', 3) + flags.join('');
}

// ---- pinatas: round 0, 0, and up to 340 wide ----

/** Draws rows of fringed paper inside the outline, each overlapping the row below. */
function crepe(outline: string, ...colors: string[]): string {
  const rows = Array.from({ length: 13 }, (_, index) => {
    // Counts down, so the lowest row, at y 150, is painted first and the top one, at -150, last.
    const row = 12 - index;
    const y = -150 + 25 * row;
    // Twenty scallops of 20 make a strip 400 wide. Odd rows start 10 further left, which sets
    // their scallops between those of the even rows. An outline has to stay within about -190 to
    // 200 across, or bare places appear.
    const fringe = `M${-190 - 10 * (row % 2)} ${y - 30}V${y}${'a10 12 0 0 0 20 0'.repeat(20)}V${y - 30}Z`;
    const paper = shape(fringe, colors[row % colors.length] ?? WHITE);
    // The dark copy lies 3 lower under the paper, so it shows as a thin shadow on the row below.
    return at(0, 3, shape(fringe, INK, { opacity: 0.16 })) + paper;
  });
  const light = radial(
    [
      [0, WHITE, 0.3],
      [0.5, WHITE, 0],
      [1, INK, 0.3],
    ],
    0.36,
    0.28,
    0.8,
  );
  // The clipped rows cover the inner half of the 9 wide stroke, which leaves a rim of 4.5 outside.
  // The light goes on top to shade all rows as one body.
  return (
    line(outline, INK, 9, { opacity: 0.55 }) + clipped(outline, ...rows) + shape(outline, light)
  );
}

/**
 * Adds a mirrored copy on the other side of x = 0, so a part is drawn for one side only.
 */
const both = (part: string): string => part + at(0, 0, part, 0, 1, -1);

/**
 * Eyes are placed singly and not through both, which would mirror their highlights as well.
 */
const eye = (x: number, y: number, size = 1): string =>
  at(x, y, oval(0, 0, 15, 20, INK) + disc(-4, -8, 6, WHITE) + disc(5, 7, 3, WHITE), 0, size);

const cheeks = (x: number, y: number): string =>
  both(oval(x, y, 17, 10, '#FF7F9E', { opacity: 0.7 }));

/**
 * The strands hang 50 down from y. Pinatas put them first, so that the body hides their upper
 * ends.
 */
const tassels = (y: number): string =>
  ['#FFDC6B', '#F0567C', '#6BE3BB']
    .map((color, index) => line(`M${34 * index - 34} ${y}q-12 14 0 26t0 24`, color, 8))
    .join('');

const pumpkin =
  tassels(100) +
  line('M0-92Q-4-122 16-134', '#3E9A5A', 22) +
  crepe(
    'M0-92C50-122 140-90 140 8S60 128 0 112C-60 128-140 106-140 8S-50-122 0-92Z',
    '#FFA62B',
    '#FF8A24',
    '#FFBE4D',
  ) +
  both(
    shape('M26-4L56-52 84-4Z', INK, {
      stroke: INK,
      'stroke-width': 7,
      'stroke-linejoin': 'round',
    }),
  ) +
  shape('M-82 28L-44 38-32 54-16 42H16L32 54 44 38 82 28Q64 88 0 88T-82 28Z', INK, {
    stroke: INK,
    'stroke-width': 7,
    'stroke-linejoin': 'round',
  }) +
  both(disc(52, -20, 7, LAMP)) +
  oval(0, 76, 30, 10, LAMP);

/**
 * The wings come before the body, which covers their inner ends. They reach about 167 to either
 * side, and with the rim they just fit the half width of 175 in pinataPicture.
 */
const bat =
  tassels(84) +
  both(
    crepe('M70-30Q120-96 166-50Q170 10 152 56Q134 26 118 58Q100 30 76 56Z', '#5736AA', '#6F4BCB'),
  ) +
  crepe(
    'M-78-56L-72-132-24-92Q0-98 24-92L72-132 78-56C124 20 84 104 0 104S-124 20-78-56Z',
    '#8B66EA',
    '#A583FA',
    '#7A55DB',
  ) +
  both(disc(38, -10, 29, WHITE)) +
  eye(-36, -8) +
  eye(36, -8) +
  cheeks(62, 34) +
  both(shape('M10 46L18 68 27 42Z', WHITE)) +
  line('M-32 38Q0 56 32 38', INK, 7);

/**
 * Both ghosts use this outline, so a change to it also affects how both faces sit.
 */
const sheet =
  'M0-122C70-122 98-66 100-10Q140-26 142-4Q136 30 104 42L112 118Q84 92 58 122Q30 94 0 124Q-30 94-58 122Q-84 92-112 118L-104 42Q-136 30-142-4Q-140-26-100-10C-98-66-70-122 0-122Z';

const ghost =
  crepe(sheet, WHITE, '#E9E0FF', '#DDF1FF') +
  eye(-38, -36, 1.15) +
  eye(38, -36, 1.15) +
  cheeks(64, 0) +
  oval(0, 16, 20, 24, INK) +
  oval(0, 28, 13, 10, '#F0567C');

const greenGhost =
  crepe(sheet, '#8BEB9A', '#55D287', '#BDF58C') +
  disc(0, -42, 42, WHITE, { stroke: INK, 'stroke-width': 5 }) +
  eye(4, -40, 1.3) +
  cheeks(66, 4) +
  shape('M-46 18H46Q40 62 0 62T-46 18Z', INK) +
  both(shape('M8 18H30L19 38Z', WHITE));

/**
 * The strands of the tail start behind the rump and are covered there by the body. Each ends 12
 * further in than the one before, at x 144, 132 and 120.
 */
const horse =
  ['#F0567C', '#FFDC6B', '#3C9BF2']
    .map((color, index) =>
      line(`M104 6q${44 - 10 * index} ${4 + 6 * index} ${40 - 12 * index} 74`, color, 11),
    )
    .join('') +
  crepe(
    'M-76-98L-70-140-46-104-24-138-14-96Q4-60 6-16H84Q116-16 116 18V116Q116 128 104 128H76Q64 128 64 116V76H-22V116Q-22 128-34 128H-62Q-74 128-74 116V-22H-114Q-140-22-138-52Q-134-76-76-98Z',
    '#FF7F9E',
    '#FFDC6B',
    '#6BE3BB',
    '#8AD6FF',
  ) +
  shape('M8-18H72V22Q72 42 40 42T8 22Z', '#8B66EA', { stroke: LAMP, 'stroke-width': 6 }) +
  disc(-62, -66, 19, WHITE) +
  eye(-64, -66, 0.7) +
  disc(-122, -52, 4, INK) +
  line('M-118-36Q-102-30-92-40', INK, 5);

export const pinatas = {
  Pumpkin: pumpkin,
  Bat: bat,
  Ghost: ghost,
  GreenGhost: greenGhost,
  Horse: horse,
} as const;

/**
 * Expects a drawing centred on 0, 0 and puts that point in the middle of the frame. A scale of 0.5
 * gives 175 × 160 with the middle at 87.5, 80; only the frame's size is rounded.
 */
export const pinataPicture = (svg: string, scale = 1): Picture => ({
  width: Math.round(350 * scale),
  height: Math.round(320 * scale),
  svg: at(175 * scale, 160 * scale, svg, 0, scale),
});

/** A hole in a damaged pinata, through which the golden sweets can be seen. */
export const crack: Picture = {
  width: 70,
  height: 80,
  svg:
    shape('M30 4L40 24 58 16 50 38 66 54 44 54 38 76 26 54 6 58 20 38 8 20 26 24Z', INK) +
    disc(32, 36, 7, LAMP) +
    disc(41, 45, 6, '#FF7F9E'),
};

/** Heap of sweets below a pinata that has burst. */
export const sweetHeap: Picture = {
  width: 420,
  height: 260,
  svg:
    oval(210, 232, 190, 22, INK, { opacity: 0.35 }) +
    icon('wrapped-gift', 210, 100, 160, { turn: -6 }) +
    [
      ['lollipop', 108, 130, -24],
      ['lollipop', 318, 134, 70],
      ['chocolate-bar', 150, 184, -10],
      ['doughnut', 276, 186, 8],
      ['candy', 70, 204, 10],
      ['candy', 212, 204, -30],
      ['cookie', 348, 204, 0],
    ]
      .map(([name, x, y, turn]) =>
        icon(String(name), Number(x), Number(y), 92, { turn: Number(turn) }),
      )
      .join(''),
};

/**
 * A party mallet with a striped handle. The handle ends at the picture's lower edge, round which
 * the mallet swings.
 */
export const mallet: Picture = {
  width: 130,
  height: 190,
  svg:
    rounded(box(54, 50, 22, 138), 11, '#FFF3DD') +
    [92, 122, 152].map((y) => line(`M58 ${y + 8}L72 ${y}`, '#F0567C', 8)).join('') +
    rounded(
      box(10, 6, 110, 68),
      16,
      vertical([
        [0, '#C6ABFF'],
        [1, '#6F4BCB'],
      ]),
    ) +
    [2, 108].map((x) => rounded(box(x, 2, 20, 76), 10, '#FFC94D')).join('') +
    line('M34 20H92', WHITE, 6, { opacity: 0.55 }),
};
