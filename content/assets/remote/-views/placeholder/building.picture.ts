/*
 * Draws the back layer of the placeholder scene as an SVG clipped to a rounded rectangle. Sky,
 * hills and houses come first, then the frame of the stall, then loose planks and tools, so that
 * nearer things cover what is behind them.
 */
import { awningCloth } from '../../../../art/awning';
import { cloud, hills, house, sky, tree } from '../../../../art/lane';
import { colors } from '../../../../art/palette';
import type { Picture } from '../../../../art/picture';
import { at, box, clipped, icon, oval, rounded } from '../../../../art/svg';

const width = 568;
const height = 380;
/**
 * The floor starts 8 above this line and is drawn far taller than needed, because the clip cuts it
 * off at the picture's edge.
 */
const ground = 292;

/**
 * Drawn at the origin, so that `at` can move and turn the plank with its dark edge and highlight
 * as one piece.
 */
const plank = (x: number, y: number, length: number, turn = 0) =>
  at(
    x,
    y,
    rounded(box(0, 0, length, 18), 6, '#B5774C') +
      rounded(box(0, 0, length, 14), 6, '#D9A06F') +
      rounded(box(8, 3, length - 16, 3), 1.5, colors.white, { opacity: 0.4 }),
    turn,
  );

/**
 * Posts run from y 96 to 312. The plank at y 88 is drawn after them and covers their tops.
 */
const post = (x: number) =>
  rounded(box(x, 96, 16, 216), 6, '#C98B5E') +
  rounded(box(x + 3, 96, 4, 216), 2, colors.white, { opacity: 0.4 });

/** An unfinished stall in the lane. The NPC who builds it is in front of this picture. */
export const building: Picture = {
  width,
  height,
  svg: clipped(
    `M28 0H${width - 28}A28 28 0 0 1 ${width} 28V${height - 28}A28 28 0 0 1 ${width - 28} ${height}H28A28 28 0 0 1 0 ${height - 28}V28A28 28 0 0 1 28 0Z`,
    sky(width, height),
    cloud(330, 40, 0.62, 0.9),
    cloud(40, 84, 0.45, 0.7),
    hills(width, ground),
    rounded(box(0, ground - 8, width, height), 0, '#F3D9C2'),
    rounded(box(0, ground - 8, width, 10), 0, colors.white, { opacity: 0.4 }),
    house(ground, {
      x: -46,
      width: 150,
      height: 190,
      wall: '#FFE3C9',
      roof: '#E98A7A',
      windows: 1,
    }),
    house(ground, {
      x: 470,
      width: 150,
      height: 168,
      wall: '#E5F0D8',
      roof: '#7DB8A0',
      windows: 1,
    }),
    tree(452, ground + 6, 96),
    oval(284, 344, 190, 16, colors.ink, { opacity: 0.18 }),
    rounded(box(166, 104, 236, 170), 0, '#FFF0C9', { opacity: 0.65 }),
    post(158),
    post(394),
    // Only half of the awning is there.
    plank(140, 88, 290),
    awningCloth(box(150, 92, 150, 58), { stripes: 5, role: 'jade' }),
    plank(446, 318, 96, -8),
    plank(438, 334, 110, 3),
    icon('toolbox', 92, 318, 78),
    icon('package', 486, 290, 74),
  ),
};
