import { backdropSize, eventScene } from './event-scene';
import { bunting, cloud } from './lane';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { at, box, clipped, disc, line, oval, radial, rounded, shape, vertical } from './svg';

const glaze = (role: RoleName) =>
  radial(
    [
      [0, roles[role].light],
      [0.7, roles[role].base],
      [1, roles[role].edge],
    ],
    0.36,
    0.3,
    0.85,
  );

const bean = (x: number, y: number, size: number): string =>
  at(x, y, oval(0, 0, size * 0.55, size, colors.white, { opacity: 0.75 }), 35);

/** Draws a party balloon with its middle at 0, 0. It is 60 wide, and 130 long with its string. */
const balloon = (role: RoleName): string =>
  line('M0 40q-9 14 0 26t-2 28', colors.white, 3) +
  shape('M0 33l7 11h-14z', roles[role].edge) +
  shape('M0-36c42 0 38 60 0 73c-38-13-42-73 0-73z', glaze(role)) +
  bean(-13, -17, 10);

const square = (size: number, drawing: string, scale: number, y: number): Picture => ({
  width: size,
  height: size,
  svg: at(size / 2, y, drawing, 0, scale),
});

export const partyBalloon = (role: RoleName): Picture => square(176, balloon(role), 1.6, 62);

const bearFace = [
  line('M0 40q-7 8 0 15t-2 13', colors.white, 3),
  shape('M0 33l7 11h-14z', roles.honey.edge),
  ...[-1, 1].flatMap((side) => [
    disc(28 * side, -29, 15, glaze('honey')),
    disc(28 * side, -29, 8, '#FFF0CF'),
  ]),
  oval(0, 0, 41, 37, glaze('honey')),
  bean(-22, -17, 8),
  oval(0, 12, 17, 13, '#FFF8E8'),
  oval(0, 6, 5.5, 4, colors.ink),
  line('M-7 14q7 8 14 0', colors.ink, 2.2),
  disc(-15, -4, 4, colors.ink),
  disc(-16, -5.4, 1.3, colors.white),
  line('M10-3q5-6 10 0', colors.ink, 2.6),
  ...[-1, 1].map((side) => oval(27 * side, 10, 6.5, 4.5, roles.rose.light, { opacity: 0.85 })),
].join('');

/** The limit balloon, the rare kind in the balloon event: a winking bear. */
export const bearBalloon = (size: number): Picture =>
  square(size, bearFace, size / 118, size * 0.41);

const ENVELOPE = 'M0-66c78 0 76 84 17 124h-34c-59-40-61-124 17-124z';

/** Draws the cloth part of a hot-air balloon, 124 wide with its middle at 0, 0. */
const envelope = (role: RoleName): string =>
  clipped(
    ENVELOPE,
    shape(ENVELOPE, glaze(role)),
    oval(0, -4, 41, 66, '#FFF4E2'),
    oval(0, -4, 19, 66, glaze(role)),
    oval(30, 44, 70, 30, colors.ink, { opacity: 0.1 }),
  ) +
  rounded(box(-20, 54, 40, 9), 4, roles[role].edge) +
  bean(-34, -36, 12);

const ropes = (foot: number, spread: number): string =>
  line(`M-16 62L${-spread} ${foot}M16 62L${spread} ${foot}`, '#B9793F', 3);

const wicker = vertical([
  [0, '#E9B673'],
  [1, '#C4843F'],
]);

const basket = (top: number, width: number): string =>
  rounded(box(-width / 2, top, width, width * 0.5), width * 0.16, wicker) +
  rounded(box(-width * 0.56, top - 3, width * 1.12, width * 0.15), width * 0.07, '#F6D39B');

const airship = (x: number, y: number, scale: number, role: RoleName): string =>
  at(x, y, ropes(84, 13) + envelope(role) + basket(82, 32), 0, scale);

const dawn = (width: number, height: number, reach = 1): string =>
  rounded(
    box(0, 0, width, height),
    0,
    vertical([
      [0, '#7CC8F6'],
      [0.55 * reach, '#C9E4FB'],
      [reach, '#FFD3E6'],
    ]),
  );

const flags = (['rose', 'honey', 'jade', 'grape'] as const).map((role) => roles[role].light);

export const balloonScene = eventScene(
  dawn(666, 340),
  disc(333, 300, 200, '#FFF6D6', { opacity: 0.45 }),
  cloud(-20, 130, 1, 0.9),
  cloud(380, 240, 0.8, 0.9),
  cloud(560, 110, 0.9, 0.8),
  airship(64, 78, 0.42, 'honey'),
  airship(610, 190, 0.5, 'grape'),
  airship(262, 96, 0.3, 'jade'),
  bunting(666, 18, flags),
);

/** Background behind the levels of the balloon pass, stretched to the height of their list. */
export const passSky: Picture = {
  width: 644,
  height: 700,
  svg: clipped(
    'M24 0H620Q644 0 644 24V676Q644 700 620 700H24Q0 700 0 676V24Q0 0 24 0Z',
    dawn(644, 700),
    cloud(-30, 90, 0.9, 0.7),
    cloud(40, 330, 0.6, 0.6),
    cloud(-10, 620, 1.1, 0.85),
    cloud(420, 240, 1.2, 0.4),
  ),
};

const { width, height } = backdropSize;

/** Background of the main board during the balloon event: a festive sky over the lane. */
export const festivalSky: readonly string[] = [
  dawn(width, height, 0.5),
  cloud(60, 330, 1.3, 0.85),
  cloud(620, 250, 1, 0.8),
  cloud(400, 520, 1.5, 0.7),
  airship(190, 220, 0.9, 'rose'),
  airship(730, 400, 1.1, 'honey'),
  airship(480, 300, 0.5, 'grape'),
  bunting(width, 120, flags),
  ...[0, 1, 2, 3, 4].map((index) => cloud(index * 190 - 40, 1640 - (index % 2) * 50, 1.7, 0.7)),
  rounded(box(0, 0, width, height), 0, '#FFF6E8', { opacity: 0.22 }),
];
