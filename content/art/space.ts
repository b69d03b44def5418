import { roles } from './palette';
import type { Picture } from './picture';
import { at, box, clipped, disc, line, oval, radial, rounded, shape, vertical } from './svg';

/* Pictures of the space race: its night sky, planets and ships. */

const WHITE = '#FFFFFF';

/** Returns a number from 0 to 1 that looks random, but is the same in every build. */
const scatter = (index: number, salt: number): number =>
  Math.abs(Math.sin(index * 12.9898 + salt * 78.233) * 43758.5453) % 1;

const sparkle = (x: number, y: number, size: number): string =>
  at(
    x,
    y,
    shape('M0-10Q1.5-1.5 10 0Q1.5 1.5 0 10Q-1.5 1.5-10 0Q-1.5-1.5 0-10Z', '#FFF3C4'),
    0,
    size,
  );

/** Draws a sky from indigo at the top to violet at the bottom, with two nebulae and stars. */
export function starrySky(width: number, height: number): string {
  const night = vertical([
    [0, '#231A52'],
    [0.55, '#4A3A8E'],
    [1, '#9468CF'],
  ]);
  const nebula = (x: number, y: number, color: string) =>
    oval(
      x * width,
      y * height,
      0.5 * width,
      0.26 * Math.min(height, 1.4 * width),
      radial([
        [0, color, 0.42],
        [1, color, 0],
      ]),
    );
  const stars = Array.from({ length: Math.round((width * height) / 6500) }, (_, index) => {
    const [x, y, size] = [scatter(index, 1) * width, scatter(index, 2) * height, scatter(index, 3)];
    return index % 7 === 0
      ? sparkle(x, y, 0.6 + 0.7 * size)
      : disc(x, y, 1 + 1.6 * size, WHITE, { opacity: 0.35 + 0.5 * size });
  });
  return [
    rounded(box(0, 0, width, height), 0, night),
    nebula(0.12, 0.34, '#F0569C'),
    nebula(0.92, 0.6, '#3CC3F2'),
    ...stars,
  ].join('');
}

/** Draws the curved ground of the moon from which the ships start. Its highest point is at `y`. */
export function moonGround(width: number, y: number): string {
  const dust = vertical([
    [0, '#F1E8FF'],
    [0.3, '#C3B0EC'],
  ]);
  const craters = [0.08, 0.29, 0.52, 0.71, 0.93].map((share, index) =>
    oval(share * width, y + 46 + 22 * (index % 2), 26 - 4 * (index % 3), 7, '#A994DC', {
      opacity: 0.6,
    }),
  );
  return [
    oval(width / 2, y + 200, width, 210, '#E5D6FF40'),
    oval(width / 2, y + 200, width, 200, dust),
    ...craters,
  ].join('');
}

const RADIUS = 62;
const ball = `M0 ${-RADIUS}a${RADIUS} ${RADIUS} 0 1 0 .01 0Z`;

/** Draws a lit planet round 0, 0. `surface` is visible only inside the planet's outline. */
function globe(light: string, dark: string, ...surface: string[]): string {
  const shade = radial(
    [
      [0.55, '#1B1240', 0],
      [1, '#1B1240', 0.5],
    ],
    0.35,
    0.3,
    0.8,
  );
  return [
    disc(
      0,
      0,
      RADIUS + 26,
      radial([
        [0.6, light, 0.5],
        [1, light, 0],
      ]),
    ),
    disc(
      0,
      0,
      RADIUS,
      radial(
        [
          [0, light],
          [1, dark],
        ],
        0.35,
        0.3,
        0.8,
      ),
    ),
    clipped(ball, ...surface),
    disc(0, 0, RADIUS, shade),
    at(-26, -36, oval(0, 0, 17, 8, WHITE, { opacity: 0.55 }), -34),
  ].join('');
}

const craters = (color: string): string[] =>
  [
    [22, -18, 13],
    [-26, 8, 10],
    [8, 32, 15],
    [44, 16, 7],
    [-8, -8, 5],
  ].map(([x = 0, y = 0, size = 0]) => disc(x, y, size, color, { opacity: 0.55 }));

const bands = (color: string): string[] =>
  [-34, -8, 18, 42].map((y, index) =>
    line(`M-70 ${y}q35 ${index % 2 ? -8 : 10} 70 2t70-4`, color, 8 + 3 * (index % 2), {
      opacity: 0.6,
    }),
  );

function ringed(body: string, color: string): string {
  const half = (sweep: number) => at(0, 0, line(`M-92 0A92 22 0 0 ${sweep} 92 0`, color, 11), -16);
  return half(1) + body + half(0);
}

const swirl = (color: string): string[] =>
  [0, 120, 240].map((turn) =>
    at(0, 0, line('M0 0C18-12 44 4 34 50', color, 10, { opacity: 0.7 }), turn),
  );

const tail = shape('M-34-50L100-84 62-30 104-26 44 44Z', '#BFF3FF', { opacity: 0.4 });

/**
 * Drawings of planets, centred on 0, 0 and up to 210 wide. Each stage of the race names one of them
 * as its `image`.
 */
export const planets = {
  moon: globe('#FFF6D8', '#E5C887', ...craters('#C9A560')),
  mars: globe('#FFB08A', '#E0553F', ...craters('#B23A2E')),
  comet: tail + globe('#E4FCFF', '#62C6E8', ...craters('#3E9CC9')),
  jupiter: globe('#FFE3B8', '#E59A5B', ...bands('#B8643C'), oval(22, 26, 16, 10, '#D9503C')),
  saturn: ringed(globe('#FFEFA8', '#F0B23E', ...bands('#D28A22')), '#FFD9E8'),
  neptune: globe('#9FDCFF', '#2F72E0', ...bands('#DFF4FF')),
  nebula: ringed(globe('#FFC0E4', '#B44FD8', ...swirl('#FFE3F4')), '#9FEBFF'),
  galaxy: globe('#8F7BFF', '#2A1A7A', ...swirl('#FFE08A'), disc(0, 0, 12, '#FFF8DC')),
} as const;

export const planetPicture = (svg: string): Picture => ({
  width: 220,
  height: 180,
  svg: at(110, 90, svg),
});

/** The lower part of a flying saucer. The pilot's face stands behind it in place of the dome. */
export function flyingSaucer(role: keyof typeof roles): Picture {
  const { light, base, edge } = roles[role];
  const lamps = [-44, 44].map((x) => disc(62 + x, 24, 5, '#FFF3B0'));
  const svg = [
    oval(62, 38, 34, 14, edge),
    oval(62, 28, 61, 21, edge),
    oval(
      62,
      23,
      61,
      21,
      vertical([
        [0, light],
        [0.7, base],
      ]),
    ),
    line('M18 14Q62-2 106 14', WHITE, 4, { opacity: 0.55 }),
    ...lamps,
  ];
  return { width: 124, height: 54, svg: svg.join('') };
}

export const flame: Picture = {
  width: 40,
  height: 44,
  svg:
    shape(
      'M2 0H38Q36 22 20 44Q4 22 2 0Z',
      vertical([
        [0, '#FFB03B'],
        [1, '#FF6F91', 0.5],
      ]),
    ) + shape('M11 0H29Q28 14 20 27Q12 14 11 0Z', '#FFF6C9'),
};
