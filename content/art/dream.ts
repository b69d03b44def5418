import { eventScene } from './event-scene';
import { cloud } from './lane';
import { colors } from './palette';
import type { Picture } from './picture';
import { at, box, disc, line, polygon, radial, rounded, shape, vertical } from './svg';

const halo = (color: string, opacity: number) =>
  radial([
    [0, color, opacity],
    [1, color, 0],
  ]);

const sparkle = (x: number, y: number, size: number, opacity: number): string =>
  at(x, y, shape('M0-10Q1-1 10 0Q1 1 0 10Q-1 1-10 0Q-1-1 0-10z', '#FFF6C9', { opacity }), 0, size);

/** Draws stars that are spread by the golden ratio, so that they form no rows. */
const starDust = (width: number, height: number, count: number): string[] =>
  Array.from({ length: count }, (_, index) => {
    const x = 14 + ((index * 0.618) % 1) * (width - 28);
    const y = 14 + ((index + 0.5) / count) * (height - 28);
    return index % 4 === 0
      ? sparkle(x, y, 0.6 + (index % 3) * 0.25, 0.85)
      : disc(x, y, 1.2 + (index % 3) * 0.6, colors.white, { opacity: 0.55 });
  });

const gold = vertical([
  [0, '#FFF4B8'],
  [1, '#FFC94D'],
]);

/** Draws a crescent moon with a sleeping face. It opens to the upper right like a cradle. */
const moon = (x: number, y: number): string =>
  disc(x, y, 210, halo('#FFF0B0', 0.5)) +
  at(
    x,
    y,
    shape('M-38-104A112 112 0 1 0 108 26A88 88 0 0 1-38-104z', gold) +
      line('M-88 4q9 10 20 2', '#C98A1E', 4) +
      disc(-84, 32, 11, '#FFA98F', { opacity: 0.7 }) +
      line('M-62 48q10 10 22 4', '#C98A1E', 4),
  );

const sky = (width: number, height: number, radius: number, ...stops: string[]): string =>
  rounded(
    box(0, 0, width, height),
    radius,
    vertical(stops.map((color, index) => [index / (stops.length - 1), color])),
  );

const scene = (...stops: string[]): Picture =>
  eventScene(
    sky(666, 340, 0, ...stops),
    ...starDust(666, 280, 46),
    moon(333, 176),
    cloud(-20, 250, 1.1, 0.35),
    cloud(500, 230, 1.2, 0.3),
  );

export const nightScene = scene('#2E2470', '#5B44AE', '#B48BE8');
export const dawnScene = scene('#7F86DE', '#E9A8D6', '#FFE0B0');

export const chartSize = { width: 638, height: 560 } as const;
const { width, height } = chartSize;

/** The night sky behind the constellation of the dream event. */
export const starChart: Picture = {
  ...chartSize,
  svg: [
    sky(width, height, 30, '#2B2268', '#43348F', '#6A4DB8'),
    disc(460, 170, 168, halo('#E58BFF', 0.3)),
    disc(180, 380, 176, halo('#6FC8FF', 0.26)),
    ...starDust(width, height, 80),
  ].join(''),
};

const STAR = polygon(
  Array.from({ length: 10 }, (_, index) => {
    const [reach, turn] = [index % 2 ? 40 : 62, (index * Math.PI) / 5];
    return [72 + reach * Math.sin(turn), 76 - reach * Math.cos(turn)];
  }),
);

/** Draws a star that is plump enough to hold a reward. */
const plumpStar = (rim: string, edge: string, light: string): Picture => ({
  width: 144,
  height: 144,
  svg:
    line(STAR, rim, 20) +
    line(STAR, edge, 12) +
    shape(
      STAR,
      radial([
        [0.45, light],
        [1, edge],
      ]),
    ),
});

export const dimStar = plumpStar('#A995EE', '#5F4BB4', '#7D68D4');
export const litStar = plumpStar(colors.white, '#FFD65C', colors.white);

/** Tail of a shooting star that flies upwards: its wide end at the top belongs behind the star. */
export const starTail: Picture = {
  width: 56,
  height: 220,
  svg: [
    ['M2 26A26 26 0 0 1 54 26L28 220z', '#C9A6FF'],
    ['M13 26A15 15 0 0 1 43 26L28 176z', '#FFE477'],
  ]
    .map(([path = '', color = '']) =>
      shape(
        path,
        vertical([
          [0, color, 0.95],
          [1, color, 0.1],
        ]),
      ),
    )
    .join(''),
};
