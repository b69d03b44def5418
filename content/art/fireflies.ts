/*
 * Builds SVG text for the firefly event from small drawing functions that return strings, which
 * are joined in painting order, so later parts cover earlier ones. The firefly and its wings are
 * drawn round 0, 0 and then moved and scaled into pictures. The bottle pictures share one outline
 * and one coordinate system, so glass, sparks and item fit each other. The forest is painted from
 * back to front, and its irregular look comes from scatter, which gives the same value for the
 * same index and salt.
 */
import type { Picture } from './picture';
import { at, box, disc, line, oval, radial, rounded, shape, vertical } from './svg';

/* Pictures of the firefly event: the forest at night, fireflies and their bottles. */

const WHITE = '#FFFFFF';
const INK = '#3A2A4A';

/** Returns a number from 0 to 1 that looks random, but is the same in every build. */
const scatter = (index: number, salt: number): number =>
  Math.abs(Math.sin(index * 12.9898 + salt * 78.233) * 43758.5453) % 1;

/**
 * The last stop has opacity 0, so a disc filled with this gradient fades out and shows no edge. It
 * serves both the tiny glimmers and the large glow behind the firefly.
 */
const shine = radial([
  [0, '#FFFBD0', 0.95],
  [0.3, '#F4F07A', 0.55],
  [1, '#D8F05A', 0],
]);

/** Draws a firefly seen from afar, as a point of light. */
export const glimmer = (x: number, y: number, size: number): string =>
  disc(x, y, size * 4, shine) + disc(x, y, size, '#FFFDE6');

/**
 * The side is -1 or 1 and flips both the offset and the turn, so the two calls give mirrored
 * wings. With a length of 62 the large oval is centred at 38.4 with a half width of 34.7, so
 * before the turn it runs from about 3.7 to 73.2.
 */
const wing = (side: number, length: number): string =>
  at(
    0,
    0,
    oval(side * length * 0.62, 0, length * 0.56, length * 0.27, '#E9FBFF', {
      opacity: 0.85,
      stroke: WHITE,
      'stroke-width': 2,
    }),
    side * -26,
  ) +
  at(
    0,
    0,
    oval(side * length * 0.52, 0, length * 0.42, length * 0.19, '#BFEFFF', { opacity: 0.75 }),
    side * 14,
  );

/**
 * Unlike shine, these stops are opaque, so the belly hides the parts of the glow and wings that
 * lie under it.
 */
const lantern = radial(
  [
    [0, '#FFFDE0'],
    [0.55, '#FFE95C'],
    [1, '#FFB92E'],
  ],
  0.45,
  0.4,
  0.65,
);

const skin = vertical([
  [0, '#FFF1DC'],
  [1, '#FFD3A6'],
]);

/**
 * The firefly that hosts the event, about 150 wide with its middle at 0, 0: a round face under a
 * leaf-green cap, and a glowing belly.
 */
export const firefly = [
  disc(0, 30, 68, shine),
  at(0, 6, wing(-1, 62) + wing(1, 62)),
  oval(0, 34, 29, 32, lantern),
  line('M-24 24Q0 36 24 24M-25 41Q0 53 25 41', '#F5A623', 3, { opacity: 0.55 }),
  oval(0, 9, 22, 13, '#1C8A73'),
  ...[-1, 1].flatMap((side) => [
    line(`M${side * 10} -46Q${side * 13} -63 ${side * 27} -64`, '#1C8A73', 4),
    disc(side * 28, -64, 6, '#FFE95C'),
  ]),
  oval(0, -22, 35, 31, skin),
  shape('M-36-20C-38-64 38-64 36-20Q18-26 0-38Q-18-26-36-20Z', '#27B48F'),
  line('M-22-41Q-14-49-3-49', WHITE, 4, { opacity: 0.55 }),
  ...[-1, 1].flatMap((side) => [
    oval(side * 13, -16, 5, 6.5, INK),
    disc(side * 13 - 1.5, -18.5, 2, WHITE),
    oval(side * 23, -7, 6, 4, '#FF8F9E', { opacity: 0.7 }),
  ]),
  line('M-6-6Q0 0 6-6', INK, 2.6),
].join('');

/**
 * The divisor 176 is the size at which the firefly keeps its own scale. There its middle lies at y
 * 75.7, so the feelers, which reach 70 up, and the glow, which reaches 98 down, both stay inside
 * the picture.
 */
export const fireflyPicture = (size: number): Picture => ({
  width: size,
  height: size,
  svg: at(size / 2, size * 0.43, firefly, 0, size / 176),
});

/** Wings and body behind a racer's avatar, which takes the place of the head. */
export const fireflyBody = (light: string, base: string): Picture => ({
  width: 124,
  height: 124,
  svg: at(
    62,
    50,
    [
      disc(
        0,
        36,
        36,
        radial([
          [0, light, 0.8],
          [1, light, 0],
        ]),
      ),
      at(0, 10, wing(-1, 52) + wing(1, 52)),
      ...[-1, 1].flatMap((side) => [
        line(`M${side * 10} -24Q${side * 12} -39 ${side * 22} -40`, light, 3),
        disc(side * 23, -40, 4.5, light),
      ]),
      oval(
        0,
        38,
        27,
        20,
        vertical([
          [0, light],
          [1, base],
        ]),
      ),
    ].join(''),
  ),
});

/**
 * The body spans x 4 to 60 and ends at y 82. A stroke of width 3 adds 1.5 outside, which still
 * fits the 64 × 84 of jarSize.
 */
const JAR = 'M18 16H46V22Q60 27 60 42V70Q60 82 48 82H16Q4 82 4 70V42Q4 27 18 22Z';
const jarSize = { width: 64, height: 84 };

/** The glass is transparent, so that anything behind it seems to be in the bottle. */
export const jarGlass: Picture = {
  ...jarSize,
  svg: [
    shape(JAR, '#CFF7FF', { 'fill-opacity': 0.2, stroke: '#DDFBFF', 'stroke-width': 3 }),
    line('M13 42V64', WHITE, 4, { opacity: 0.6 }),
    rounded(box(19, 1, 26, 13), 4, '#D9A066'),
    rounded(box(14, 11, 36, 8), 4, '#DDFBFF'),
  ].join(''),
};

/**
 * At 52 wide it leaves 2 free on either side of the bottle's body, which is 56 wide.
 */
export const jarFilling: Picture = {
  width: 52,
  height: 52,
  svg: rounded(
    box(0, 0, 52, 52),
    11,
    vertical([
      [0, WHITE, 0.75],
      [1, WHITE],
    ]),
  ),
};

/**
 * Each glow has four times the radius of its point and must stay inside JAR. The one at 42, 54 has
 * a glow of radius 16 and ends at x 58, just within the body's edge at 60.
 */
export const jarSparks: Picture = {
  ...jarSize,
  svg: glimmer(24, 44, 3.5) + glimmer(42, 54, 4) + glimmer(28, 68, 3),
};

/**
 * Draws a bottle as an item of 80 × 80. The kinds differ in size and in the colour of their ribbon.
 */
export function bottleItem(scale: number, ribbon: string, isFull: boolean): string {
  const glass = vertical(
    isFull
      ? [
          [0, '#FFF6A8'],
          [1, '#FFC23D'],
        ]
      : [
          [0, '#EAFCFF'],
          [1, '#9ADFF0'],
        ],
  );
  // The ribbon comes last because it overlaps the lower end of the cork. An empty bottle gets a
  // flat oval on its floor in place of the sparks.
  const parts = [
    shape(JAR, glass, { stroke: isFull ? '#E08A12' : '#2F93AE', 'stroke-width': 3 }),
    isFull ? jarSparks.svg : oval(32, 73, 20, 4, '#5FBFD8', { opacity: 0.5 }),
    line('M13 42V62', WHITE, 5, { opacity: 0.85 }),
    rounded(box(19, 1, 26, 14), 4, '#C98A4B'),
    rounded(box(13, 12, 38, 9), 4, ribbon),
  ];
  // Keeps the middle of the bottle's foot at 40, 79 for every scale, so that bottles of different
  // sizes stand on the same line. A scale of 0.9 puts the origin at 11.2, 3.4. Above about 0.94
  // the bottle's frame starts above the item's upper edge.
  return at(40 - 32 * scale, 79 - 84 * scale, parts.join(''), 0, scale);
}

/** Lights round the cell of an item that carries a firefly. */
export const circlingLights: Picture = {
  width: 132,
  height: 132,
  svg: [
    disc(
      66,
      66,
      62,
      radial([
        [0.55, '#FFF27A', 0],
        [0.76, '#FFF27A', 0.75],
        [1, '#FFF27A', 0],
      ]),
    ),
    ...Array.from({ length: 6 }, (_, index) => {
      const angle = (index * Math.PI) / 3;
      // The distance 47 matches the brightest part of the ring, at 0.76 of its radius 62. The
      // largest glow reaches 17.6 further, to 64.6, and so stays within the half width of 66.
      const [x, y] = [66 + 47 * Math.cos(angle), 66 + 47 * Math.sin(angle)];
      return disc(x, y, index % 2 ? 5.5 : 7, '#FFB92E') + glimmer(x, y, index % 2 ? 3.2 : 4.4);
    }),
  ].join(''),
};

/**
 * Draws the tree 100 high above its foot at 0, 0 and scales it by height / 100, so a height of 140
 * gives a scale of 1.4.
 */
function fir(x: number, foot: number, height: number, color: string): string {
  const tier = (top: number, half: number, drop: number) =>
    shape(
      `M0 ${top}Q${half * 0.4} ${top + drop * 0.6} ${half} ${top + drop}Q0 ${top + drop + 9} ${-half} ${top + drop}Q${-half * 0.4} ${top + drop * 0.6} 0 ${top}Z`,
      color,
    );
  // Each tier's lower edge hangs below the tip of the tier under it, -42 against -62 and -68
  // against -82, so the outline has no gaps.
  const tree =
    rounded(box(-4, -20, 8, 22), 2, color) +
    tier(-62, 37, 60) +
    tier(-82, 26, 40) +
    tier(-100, 18, 32);
  return at(x, foot, tree, 0, height / 100);
}

const firs = (width: number, foot: number, height: number, color: string, salt: number): string => {
  // Keeps the trees at most 0.42 of the height apart. Even the smallest has a lowest tier 0.52 of
  // the height wide, so neighbours overlap. A width of 900 and a height of 96 give 24 trees. For a
  // positive width there are at least two, so count - 1 below is not zero.
  const count = Math.ceil(width / (height * 0.42)) + 1;
  const row = Array.from({ length: count }, (_, index) =>
    fir(
      (index * width) / (count - 1),
      foot + 8,
      height * (0.7 + 0.5 * scatter(index, salt)),
      color,
    ),
  );
  return row.join('');
};

const mushroom = (x: number, y: number, size: number, cap: string): string =>
  at(
    x,
    y,
    [
      disc(
        0,
        -24,
        46,
        radial([
          [0, cap, 0.55],
          [1, cap, 0],
        ]),
      ),
      rounded(box(-6, -22, 12, 24), 5, '#FFF1DC'),
      shape('M-24-18C-24-48 24-48 24-18Q0-12-24-18Z', cap),
      disc(-9, -29, 4, WHITE, { opacity: 0.85 }),
      disc(9, -26, 3, WHITE, { opacity: 0.85 }),
    ].join(''),
    0,
    size,
  );

/**
 * Draws rows of firs under the moon, from `horizon` down, and a clearing with glowing mushrooms in
 * front.
 */
export function nightForest(width: number, height: number, horizon: number): string {
  // The clearing takes 45% of the space below the horizon, but at most 110. A height of 340 with
  // the horizon at 150 gives 254.5. The horizon has to lie above the lower edge.
  const ground = height - Math.min(110, (height - horizon) * 0.45);
  const band = (top: number, from: string, to: string) =>
    rounded(
      box(0, top, width, height - top),
      0,
      vertical([
        [0, from],
        [1, to],
      ]),
    );
  // Puts the nearer row of firs between horizon and clearing; in the same example it is 212.7.
  const middle = horizon + Math.min((ground - horizon) * 0.6, 130);
  // One light for every 11000 square units, so 666 × 340 gets 21. Different salts for x, y and
  // size keep the three from following each other.
  const lights = Array.from({ length: Math.round((width * height) / 11000) }, (_, index) =>
    glimmer(width * scatter(index, 1), height * scatter(index, 2), 1.2 + 2.2 * scatter(index, 3)),
  );
  // Each row of firs is followed by a band that starts in the same colour, so the trees merge into
  // the land and their sunken feet are covered.
  return [
    rounded(
      box(0, 0, width, horizon + 10),
      0,
      vertical([
        [0, '#132A5E'],
        [0.6, '#1B5F86'],
        [1, '#3FB0A6'],
      ]),
    ),
    disc(
      width * 0.76,
      horizon * 0.48,
      110,
      radial([
        [0.2, '#FFF6C8', 0.5],
        [1, '#FFF6C8', 0],
      ]),
    ),
    disc(width * 0.76, horizon * 0.48, 34, '#FFF6D2'),
    firs(width, horizon, 96, '#1E7F86', 4),
    band(horizon, '#1E7F86', '#145E6B'),
    firs(width, middle, 140, '#125866', 5),
    band(middle, '#125866', '#0C3D50'),
    shape(
      `M0 ${ground}Q${width * 0.25} ${ground - 34} ${width / 2} ${ground - 8}T${width} ${ground - 14}V${height}H0Z`,
      vertical([
        [0, '#2FA57F'],
        [1, '#17705F'],
      ]),
    ),
    mushroom(34, ground + 16, 1, '#FF8FA8'),
    mushroom(72, ground + 14, 0.6, '#FFC95C'),
    mushroom(width - 40, ground + 14, 0.95, '#9FE3FF'),
    ...lights,
  ].join('');
}
