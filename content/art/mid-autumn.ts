import { backdropSize, eventScene } from './event-scene';
import type { Picture } from './picture';
import { at, box, disc, inset, line, oval, radial, rounded, shape, vertical } from './svg';

const GOLD = '#FFD77A';
const HILLS = '#6B4F8C';

const glow = (x: number, y: number, radius: number, color: string, opacity: number): string =>
  disc(
    x,
    y,
    radius,
    radial([
      [0, color, opacity],
      [1, color, 0],
    ]),
  );

const dusk = (width: number, height: number): string =>
  rounded(
    box(0, 0, width, height),
    0,
    vertical([
      [0, '#27366F'],
      [0.55, '#5A4F93'],
      [1, '#F0A868'],
    ]),
  );

const stars = (width: number, height: number, count: number): string[] =>
  Array.from({ length: count }, (_, index) =>
    disc(((index * 0.618) % 1) * width, (index / count) * height, 1.2 + (index % 3) * 0.6, GOLD, {
      opacity: 0.7,
    }),
  );

const craters = [
  [-0.42, -0.3, 0.17],
  [0.34, -0.48, 0.1],
  [0.5, 0.16, 0.14],
  [-0.2, 0.46, 0.09],
] as const;

const fullMoon = (x: number, y: number, r: number): string =>
  glow(x, y, r * 2, '#FFE9A8', 0.7) +
  disc(
    x,
    y,
    r,
    vertical([
      [0, '#FFF9D6'],
      [1, '#FFD66B'],
    ]),
  ) +
  craters
    .map(([dx, dy, size]) => disc(x + dx * r, y + dy * r, size * r, '#F5BE55', { opacity: 0.3 }))
    .join('');

/** Draws a band of mist, in the style of festive paper. */
const mist = (x: number, y: number, scale: number): string =>
  at(x, y, line('M-70 0H30M-20 16H80M-50 32H10', '#FFF1DA', 17, { opacity: 0.45 }), 0, scale);

/** Draws a lantern on a cord from the picture's upper edge. */
const lantern = (x: number, y: number, scale: number): string =>
  glow(x, y, 80 * scale, '#FFB45E', 0.6) +
  line(`M${x} 0V${y}`, GOLD, 2) +
  at(
    x,
    y,
    line('M0 30V62', '#FF7B5C', 7) +
      rounded(box(-13, -33, 26, 66), 4, GOLD) +
      oval(0, 0, 34, 28, '#EE4F45') +
      oval(0, 0, 22, 28, '#FF7B5C') +
      oval(0, 0, 9, 28, '#FFA873'),
    0,
    scale,
  );

/**
 * Draws a pavilion with upturned eaves and lit windows. `base` is the y coordinate of the ground on
 * which it stands.
 */
const pavilion = (x: number, base: number, scale: number): string =>
  at(
    x,
    base,
    rounded(box(-48, -58, 96, 62), 0, '#46386E') +
      [-34, -9, 16].map((left) => rounded(box(left, -42, 18, 26), 4, GOLD)).join('') +
      shape('M-84-72Q-44-68-26-102H26Q44-68 84-72Q74-50 52-52H-52Q-74-50-84-72z', '#33285A'),
    0,
    scale,
  );

const hills = (width: number, y: number, foot: number): string =>
  shape(
    `M0 ${y}Q${width * 0.2} ${y - 50} ${width * 0.45} ${y}T${width} ${y - 20}V${foot}H0z`,
    HILLS,
  );

/**
 * Makes a scene with the full moon over the lane's roofs. `moonX` is the moon's x coordinate.
 * Choose it so that the figures in front don't cover the moon.
 */
const night = (moonX: number): Picture =>
  eventScene(
    dusk(666, 340),
    ...stars(666, 220, 34),
    fullMoon(moonX, 172, 104),
    mist(moonX - 128, 196, 0.9),
    mist(moonX + 122, 112, 0.7),
    hills(666, 276, 340),
    pavilion(84, 306, 0.9),
    pavilion(590, 310, 0.75),
    lantern(46, 62, 0.75),
    lantern(612, 78, 0.7),
  );

export const festivalScene = night(333);
export const miniBoardScene = night(214);

/** Background of the main board during the Mid-Autumn event. */
export const moonlitLane: readonly string[] = [
  dusk(backdropSize.width, 640),
  ...stars(backdropSize.width, 420, 60),
  fullMoon(620, 300, 130),
  mist(440, 330, 1.3),
  mist(790, 230, 1),
  hills(backdropSize.width, 560, 660),
  rounded(
    box(0, 640, backdropSize.width, backdropSize.height - 640),
    0,
    vertical([
      [0, HILLS],
      [0.5, '#D9968A'],
      [1, '#F3C08A'],
    ]),
  ),
  ...[150, 470, 760].map((x) => pavilion(x, 600, 1.3)),
  lantern(130, 250, 1.1),
  lantern(280, 190, 0.8),
];

const TRAY = 580;
const whole = box(0, 0, TRAY, TRAY);

/** The lacquer tray under the cells of the event's mini board. */
export const lacquerTray: Picture = {
  width: TRAY,
  height: TRAY,
  svg: [
    rounded(whole, 40, '#B8433C'),
    rounded(
      inset(whole, 0, 0, 0, 6),
      40,
      vertical([
        [0, '#F27A5E'],
        [1, '#DD5648'],
      ]),
    ),
    rounded(inset(whole, 10), 31, GOLD),
    rounded(inset(whole, 14), 27, '#F0B5B4'),
  ].join(''),
};
