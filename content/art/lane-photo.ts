/*
 * Composes one framed scene as a string of SVG when the module loads. Its contents use a square of
 * 100 and are painted from back to front, ending with the grandmother.
 */
import { grandmother } from './grandmother';
import { oldTree, treeCrown } from './rooms/courtyard-furniture';
import { scatter } from './rooms/drawing';
import { framedPicture } from './rooms/living-room-furniture';
import { tones } from './rooms/soft';
import { at, box, disc, icon, rounded } from './svg';

/**
 * At size 32, the outer heads reach past the square, to -6 and 106.
 */
const heads = [
  ['koala', 10],
  ['bear', 28],
  ['fox', 72],
  ['rabbit-face', 90],
] as const;

/** An old photo of the neighbours round the osmanthus tree, 172 × 172 with its middle at 0, 0. */
export const lanePhoto = framedPicture(
  box(-86, -86, 172, 172),
  tones.oak,
  [
    rounded(box(0, 0, 100, 100), 0, '#FFE9C8'),
    at(36, 92, oldTree.svg + treeCrown.svg, 0, 0.115),
    scatter([48, 20, 25, 15], 16, (x, y) => disc(x, y, 2, '#FFC14F')),
    ...heads.map(([head, x]) => icon(head, x, 82, 32)),
    at(28, 60, grandmother, 0, 0.37),
  ].join(''),
);
