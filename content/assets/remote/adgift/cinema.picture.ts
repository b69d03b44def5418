import { glaze, glazedPlate, porcelain, shadow, warmGlow } from '../../../art/light';
import { colors, roles } from '../../../art/palette';
import type { Picture } from '../../../art/picture';
import { at, box, clipped, inset, line, oval, rounded, shape, vertical } from '../../../art/svg';

const whole = box(0, 0, 690, 1080);
const house = inset(whole, 0, 96, 0, 0);
const stage = box(12, 108, 666, 776);
const opening = 'M12 884V140Q12 108 44 108H646Q678 108 678 140V884Z';

const dusk = vertical([
  [0, '#3E2680'],
  [1, '#7A55D6'],
]);

/** The left curtain. The right one is its mirror image. */
const curtain = [
  shape('M0 0H130Q120 250 44 380Q62 560 52 780H0Z', roles.rose.edge),
  shape('M0 0H120Q110 246 36 376Q52 560 42 780H0Z', glaze('rose')),
  ...[36, 78].map((x) =>
    line(`M${x} 0Q${x} 240 ${x / 3} 370`, roles.rose.edge, 7, { opacity: 0.35 }),
  ),
  rounded(box(-10, 366, 60, 22), 11, roles.honey.light),
].join('');

/** A shelf with three spots of light, one for each gift box. */
const shelf = (y: number): string =>
  [145, 345, 545].map((x) => oval(x, y - 60, 120, 110, warmGlow, { opacity: 0.4 })).join('') +
  rounded(box(44, y + 6, 602, 26), 13, roles.honey.edge) +
  rounded(box(44, y - 8, 602, 30), 13, glaze('honey'));

/**
 * A cinema with a sign, curtains, two shelves, and a pale area at the bottom for the possible
 * prizes.
 */
export const cinema: Picture = {
  width: whole.width,
  height: whole.height,
  overhang: [30, 62, 30, 62],
  svg: [
    shadow(house, 44, 'window'),
    rounded(house, 44, colors.lip),
    rounded(inset(house, 0, 0, 0, 10), 44, porcelain),
    rounded(inset(house, 12, 700, 12, 22), 32, colors.creamFoot),
    clipped(
      opening,
      rounded(stage, 0, dusk),
      at(12, 108, curtain),
      at(678, 108, curtain, 0, 1, -1),
      shelf(494),
      shelf(770),
    ),
    shadow(box(105, 14, 480, 176), 48, 'button'),
    glazedPlate(box(105, 14, 480, 176), 48, 'honey', 10),
    glazedPlate(box(139, 48, 412, 98), 26, 'grape', 0),
  ].join(''),
};
