/*
 * Draws the little shop's background as one SVG, from back to front: house, lamplight, planks,
 * shelves, counter, wares and awning. Later parts hide the edges of earlier ones, so the order of
 * the list matters.
 */
import { awningCloth } from '../../../../art/awning';
import { porcelain, shade, shadow } from '../../../../art/light';
import { colors } from '../../../../art/palette';
import type { Picture } from '../../../../art/picture';
import { box, icon, inset, oval, rounded, vertical } from '../../../../art/svg';

const house = box(10, 60, 690, 1080);
/**
 * Top of the counter. The lamplight ends at 328 and the planks start at 348, both behind the
 * counter's bar from 318 to 356, so no gap shows.
 */
const counter = 318;
const wood = { light: '#F3C58F', base: '#DDA06A', edge: '#B27648' };

const lamplight = vertical([
  [0, '#F7C98A'],
  [1, '#FFF0C9'],
]);

/**
 * Icon name, x and size. The icons are raised by 0.44 of their size, so that small and large ones
 * stand on about the same line.
 */
const wares = [
  ['candy', 452, 50],
  ['beverage-box', 514, 66],
  ['honey-pot', 580, 70],
  ['lollipop', 644, 62],
] as const;

const planks = Array.from({ length: 6 }, (_, index) =>
  rounded(box(30 + index * 109, counter + 30, 105, 766), 12, index % 2 ? '#FBE6C4' : '#FFEFD4'),
);

/**
 * The shelves at 586, 826 and 1066 are 240 apart, like the rows of cards in the view, whose lower
 * edges meet them. Change both together.
 */
const shelf = (y: number): string =>
  rounded(box(24, y + 8, 662, 22), 10, colors.ink, { opacity: 0.12 }) +
  rounded(box(20, y, 670, 22), 10, wood.edge) +
  rounded(box(20, y - 4, 670, 19), 9, wood.light);

/**
 * A wooden kiosk with an awning, a lit window with sweets on the counter, and three shelves below.
 */
export const kiosk: Picture = {
  width: 710,
  height: 1140,
  overhang: [30, 62, 30, 62],
  svg: [
    shadow(house, 36, 'window'),
    rounded(house, 36, wood.edge),
    rounded(inset(house, 0, 0, 0, 10), 36, wood.base),
    rounded(box(30, 80, 650, counter - 70), 0, lamplight),
    ...planks,
    ...[586, 826, 1066].map(shelf),
    rounded(box(0, counter, 710, 38), 17, colors.lip),
    rounded(box(0, counter, 710, 29), 14, porcelain),
    ...wares.map(
      ([name, x, size]) =>
        oval(x, counter + 7, size * 0.4, 7, shade) + icon(name, x, counter + 8 - size * 0.44, size),
    ),
    awningCloth(box(0, 26, 710, 112), { stripes: 13, role: 'honey', rail: true }),
  ].join(''),
};
