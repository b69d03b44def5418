import { eventScene } from './event-scene';
import { spark } from './items';
import { flagColors, houses } from './jigsaw-pictures';
import { bunting, cloud, hills, house, sky, tree } from './lane';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import { at, box, clipped, disc, group, line, rounded, shape, vertical } from './svg';

/**
 * The side of a piece without its knobs, how far a knob may reach beyond it, and the side of the
 * whole picture.
 */
export const PIECE_SIZE = 192;
const KNOB_REACH = 48;
export const PICTURE_SIZE = 3 * PIECE_SIZE;
const SHEET = PIECE_SIZE + 2 * KNOB_REACH;

export const pieceNumbers = [1, 2, 3, 4, 5, 6, 7, 8, 9] as const;
export const columnAndRow = (pieceNumber: number) => ({
  column: (pieceNumber - 1) % 3,
  row: Math.floor((pieceNumber - 1) / 3),
});

/** One side of a piece with its knob, from left to right, as four Bézier curves. */
const knob = [
  [70, 0, 84, 2, 80, -12],
  [66, -32, 80, -43, 96, -43],
  [112, -43, 126, -32, 112, -12],
  [108, 2, 122, 0, 192, 0],
] as const;

/**
 * Returns the outline of a piece. `sides` begin at the top and go clockwise: 1 for a knob, -1 for a
 * socket, 0 for a straight side at the picture's edge.
 */
function outline(sides: readonly number[]): string {
  const turns = [
    (x: number, y: number) => [x, y],
    (x: number, y: number) => [PIECE_SIZE - y, x],
    (x: number, y: number) => [PIECE_SIZE - x, PIECE_SIZE - y],
    (x: number, y: number) => [y, PIECE_SIZE - x],
  ];
  const curves = turns.flatMap((turn, side) => {
    const to = (x: number, y: number) =>
      turn(x, y * (sides[side] ?? 0))
        .map((length) => length + KNOB_REACH)
        .join(' ');
    return knob.map(([a, b, c, d, e, f]) => `C${to(a, b)} ${to(c, d)} ${to(e, f)}`);
  });
  return `M${KNOB_REACH} ${KNOB_REACH}${curves.join('')}Z`;
}

function outlineOf(pieceNumber: number): string {
  const { column, row } = columnAndRow(pieceNumber);
  const out = (column + row) % 2 ? 1 : -1;
  const isInner = [row > 0, column < 2, row < 2, column > 0];
  return outline(isInner.map((inner, side) => (inner ? (side % 2 ? -out : out) : 0)));
}

/**
 * Makes a shape look like cardboard, with light along its upper edges and shade along the lower
 * ones.
 */
const bevelled = (path: string, face: string, rim: string) =>
  clipped(
    path,
    face,
    at(1.5, 2, line(path, colors.white, 4, { opacity: 0.6 })),
    at(-1, -2, line(path, colors.ink, 4, { opacity: 0.2 })),
  ) + rim;

/**
 * Cuts a piece out of the picture `from`. If `size` is smaller than `SHEET`, the piece becomes an
 * icon with a coloured rim, so that it stands out from a white tile.
 */
export function piecePicture(from: Picture, pieceNumber: number, size = SHEET): Picture {
  const { column, row } = columnAndRow(pieceNumber);
  const path = outlineOf(pieceNumber);
  const face = `<image href="cut:" width="${SHEET}" height="${SHEET}"/>`;
  const rim =
    size < SHEET ? line(path, roles.sky.edge, 7) : line(path, colors.ink, 1.5, { opacity: 0.45 });
  return {
    width: size,
    height: size,
    svg: at(0, 0, bevelled(path, face, rim), 0, size / SHEET),
    cut: { from, area: box(column * PIECE_SIZE, row * PIECE_SIZE, SHEET, SHEET), blur: 0 },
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

export const wholePicture = (from: Picture, size = PICTURE_SIZE): Picture => ({
  width: size,
  height: size,
  svg: `<image href="cut:" width="${size}" height="${size}"/>`,
  cut: { from, area: box(KNOB_REACH, KNOB_REACH, PICTURE_SIZE, PICTURE_SIZE), blur: 0 },
});

const RIM = 20;

/** The wooden frame, with the outlines of all pieces as a guide. */
export const emptyFrame: Picture = {
  width: PICTURE_SIZE + 2 * RIM,
  height: PICTURE_SIZE + 2 * RIM,
  svg: [
    rounded(box(0, 0, PICTURE_SIZE + 2 * RIM, PICTURE_SIZE + 2 * RIM), 24, '#A9683C'),
    rounded(
      box(0, 0, PICTURE_SIZE + 2 * RIM, PICTURE_SIZE + 2 * RIM - 6),
      24,
      vertical([
        [0, '#F6C98E'],
        [1, '#DB9A5B'],
      ]),
    ),
    rounded(box(RIM - 4, RIM - 4, PICTURE_SIZE + 8, PICTURE_SIZE + 8), 6, '#A9683C'),
    rounded(box(RIM, RIM, PICTURE_SIZE, PICTURE_SIZE), 2, '#EBDCC8'),
    ...pieceNumbers.map((point) => {
      const { column, row } = columnAndRow(point);
      const seam = line(outlineOf(point), '#BE9C7C', 3);
      return at(RIM - KNOB_REACH + column * PIECE_SIZE, RIM - KNOB_REACH + row * PIECE_SIZE, seam);
    }),
  ].join(''),
};

/**
 * Scene at the top of the jigsaw event's windows: a hill above the lane's roofs, where a painter
 * stands.
 */
export const jigsawScene = eventScene(
  sky(666, 620),
  cloud(40, 96, 0.8, 0.9),
  cloud(520, 70, 0.7, 0.8),
  hills(666, 300),
  group({ opacity: 0.85 }, ...houses.map((one) => at(168, 96, house(440, one), 0, 0.5))),
  tree(60, 320, 150),
  tree(612, 320, 140),
  bunting(666, 44, flagColors),
  disc(333, 640, 350, '#8FD3A4'),
);
