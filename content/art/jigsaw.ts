import { eventScene } from './event-scene';
import { spark } from './items';
import { branch, bunting, cloud, cobbles, type House, hills, house, sky, tree } from './lane';
import { brightRoles, colors, roles } from './palette';
import type { Picture } from './picture';
import { at, box, clipped, disc, group, icon, line, oval, rounded, shape, vertical } from './svg';

/** The side of a piece, how far its knobs may reach, and the side of the picture. */
export const PIECE = 192;
const REACH = 48;
export const SIDE = 3 * PIECE;
const SHEET = PIECE + 2 * REACH;
const CANVAS = SIDE + 2 * REACH;

export const points = [1, 2, 3, 4, 5, 6, 7, 8, 9] as const;
export const cellOf = (point: number) => ({
  column: (point - 1) % 3,
  row: Math.floor((point - 1) / 3),
});

const flags = brightRoles.map((role) => roles[role].base);

const houses: readonly House[] = [
  { x: 30, width: 190, height: 215, wall: '#FFD9B8', roof: '#E8705F', windows: 2, shop: 'rose' },
  { x: 454, width: 190, height: 200, wall: '#FFEBB0', roof: '#4FA98A', windows: 2, shop: 'jade' },
  { x: 236, width: 200, height: 250, wall: '#F7D3E8', roof: '#9A6BD0', windows: 3, shop: 'sky' },
];

const standing = (name: string, x: number, foot: number, size: number, mirrored = false) =>
  oval(x, foot - size * 0.06, size * 0.42, size * 0.08, colors.ink, { opacity: 0.16 }) +
  icon(name, x, foot - size / 2, size, { mirrored });

/** A festive day in the lane, with a margin for the knobs. Each piece has something to know it by. */
const lane: Picture = {
  width: CANVAS,
  height: CANVAS,
  svg: [
    sky(CANVAS, 900),
    cloud(236, 84, 0.8, 0.95),
    cloud(490, 176, 0.7, 0.85),
    hills(CANVAS, 400),
    cobbles(CANVAS, 400, CANVAS),
    ...houses.map((one) => house(440, one)),
    tree(228, 456, 120),
    tree(446, 456, 108),
    bunting(CANVAS, 176, flags),
    at(36, 44, branch(), 0, 0.82),
    icon('dove', 404, 92, 64),
    icon('balloon', 574, 104, 84, { turn: 10 }),
    icon('kite', 502, 100, 78),
    icon('red-paper-lantern', 78, 286, 54),
    icon('red-paper-lantern', 598, 296, 54),
    standing('bicycle', 150, 540, 132),
    standing('sunflower', 84, 616, 92),
    standing('tulip', 140, 622, 70),
    standing('hibiscus', 190, 620, 48),
    standing('cat', 330, 596, 140),
    standing('yarn', 408, 610, 50),
    icon('butterfly', 262, 478, 44, { turn: -18 }),
    standing('potted-plant', 590, 520, 92),
    standing('basket', 520, 590, 96),
    standing('tangerine', 574, 610, 42),
    standing('baby-chick', 474, 616, 48, true),
  ].join(''),
};

/** One side from left to right, as three curves for each half of its knob. */
const knob = [
  [70, 0, 84, 2, 80, -12],
  [66, -32, 80, -43, 96, -43],
  [112, -43, 126, -32, 112, -12],
  [108, 2, 122, 0, 192, 0],
] as const;

/** Clockwise from the top: 1 for a knob, -1 for a socket, 0 at the picture's edge. */
function outline(sides: readonly number[]): string {
  const turns = [
    (x: number, y: number) => [x, y],
    (x: number, y: number) => [PIECE - y, x],
    (x: number, y: number) => [PIECE - x, PIECE - y],
    (x: number, y: number) => [y, PIECE - x],
  ];
  const curves = turns.flatMap((turn, side) => {
    const to = (x: number, y: number) =>
      turn(x, y * (sides[side] ?? 0))
        .map((length) => length + REACH)
        .join(' ');
    return knob.map(([a, b, c, d, e, f]) => `C${to(a, b)} ${to(c, d)} ${to(e, f)}`);
  });
  return `M${REACH} ${REACH}${curves.join('')}Z`;
}

function outlineOf(point: number): string {
  const { column, row } = cellOf(point);
  const out = (column + row) % 2 ? 1 : -1;
  const isInner = [row > 0, column < 2, row < 2, column > 0];
  return outline(isInner.map((inner, side) => (inner ? (side % 2 ? -out : out) : 0)));
}

/** Cardboard: light along the upper edges, shade along the lower ones. */
const bevelled = (path: string, face: string, rim: string) =>
  clipped(
    path,
    face,
    at(1.5, 2, line(path, colors.white, 4, { opacity: 0.6 })),
    at(-1, -2, line(path, colors.ink, 4, { opacity: 0.2 })),
  ) + rim;

/** With `size` it is a small one, whose rim sets it off from a white tile. */
export function piecePicture(point: number, size = SHEET): Picture {
  const { column, row } = cellOf(point);
  const path = outlineOf(point);
  const face = `<image href="cut:" width="${SHEET}" height="${SHEET}"/>`;
  const rim =
    size < SHEET ? line(path, roles.sky.edge, 7) : line(path, colors.ink, 1.5, { opacity: 0.45 });
  return {
    width: size,
    height: size,
    svg: at(0, 0, bevelled(path, face, rim), 0, size / SHEET),
    cut: { from: lane, area: box(column * PIECE, row * PIECE, SHEET, SHEET), blur: 0 },
  };
}

export function wildPiece(size: number): Picture {
  const path = outline([1, 1, -1, -1]);
  const gold = vertical([
    [0, '#FFF0A0'],
    [1, roles.honey.base],
  ]);
  const piece = bevelled(path, shape(path, gold), line(path, roles.honey.edge, 7));
  const sparks = spark(160, 128, 50, colors.white) + spark(204, 196, 20, colors.white);
  return { width: size, height: size, svg: at(0, 0, piece + sparks, 0, size / SHEET) };
}

export const wholePicture = (size = SIDE): Picture => ({
  width: size,
  height: size,
  svg: `<image href="cut:" width="${size}" height="${size}"/>`,
  cut: { from: lane, area: box(REACH, REACH, SIDE, SIDE), blur: 0 },
});

const RIM = 20;

/** The wooden frame, and in it the outlines of the places. */
export const emptyFrame: Picture = {
  width: SIDE + 2 * RIM,
  height: SIDE + 2 * RIM,
  svg: [
    rounded(box(0, 0, SIDE + 2 * RIM, SIDE + 2 * RIM), 24, '#A9683C'),
    rounded(
      box(0, 0, SIDE + 2 * RIM, SIDE + 2 * RIM - 6),
      24,
      vertical([
        [0, '#F6C98E'],
        [1, '#DB9A5B'],
      ]),
    ),
    rounded(box(RIM - 4, RIM - 4, SIDE + 8, SIDE + 8), 6, '#A9683C'),
    rounded(box(RIM, RIM, SIDE, SIDE), 2, '#EBDCC8'),
    ...points.map((point) => {
      const { column, row } = cellOf(point);
      const seam = line(outlineOf(point), '#BE9C7C', 3);
      return at(RIM - REACH + column * PIECE, RIM - REACH + row * PIECE, seam);
    }),
  ].join(''),
};

/** A painter's corner above the roofs. */
export const jigsawScene = eventScene(
  sky(666, 620),
  cloud(40, 96, 0.8, 0.9),
  cloud(520, 70, 0.7, 0.8),
  hills(666, 300),
  group({ opacity: 0.85 }, ...houses.map((one) => at(168, 96, house(440, one), 0, 0.5))),
  tree(60, 320, 150),
  tree(612, 320, 140),
  bunting(666, 44, flags),
  disc(333, 640, 350, '#8FD3A4'),
);
