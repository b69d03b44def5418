import { colors } from './palette';
import type { Picture } from './picture';
import { roundedPath } from './rooms/soft';
import { box, clipped, inset, polygon, rounded, shape, vertical } from './svg';

const area = box(0, 0, 180, 132);
const RADIUS = 30;

/** A band of light across the glass. `x` is its lower left corner. */
const gleam = (x: number, width: number): string =>
  shape(
    polygon([
      [x, area.height],
      [x + 66, 0],
      [x + 66 + width, 0],
      [x + width, area.height],
    ]),
    colors.white,
    { opacity: 0.3 },
  );

/** Tinted glass that lies over a reward until the player reaches its level. */
export const glassCover: Picture = {
  width: area.width,
  height: area.height,
  svg: [
    rounded(
      area,
      RADIUS,
      vertical([
        [0, '#C9B8FF', 0.12],
        [1, '#9F86F0', 0.28],
      ]),
    ),
    clipped(roundedPath(area, RADIUS), gleam(4, 30), gleam(44, 9)),
    rounded(inset(area, 1.5), RADIUS - 1.5, 'none', {
      stroke: colors.white,
      'stroke-width': 3,
      'stroke-opacity': 0.9,
    }),
  ].join(''),
};
