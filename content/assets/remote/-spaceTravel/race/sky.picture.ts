/*
 * Paints the background of the race track: stars, lane lines, a chequered finish and the ground,
 * all cut to a rounded outline.
 */
import type { Picture } from '../../../../art/picture';
import { moonGround, starrySky } from '../../../../art/space';
import { box, clipped, line, rounded } from '../../../../art/svg';

const [width, height] = [666, 860];
const FINISH = 236;
const SQUARE = 14;

/**
 * The lines lie midway between ship columns, which are 128 apart around the centre 333: 141, 269,
 * 397 and 525.
 */
const lanes = [1, 2, 3, 4].map((index) =>
  line(`M${13 + 128 * index} ${FINISH + 40}V760`, '#FFFFFF', 2, {
    opacity: 0.16,
    'stroke-dasharray': '2 14',
  }),
);

/**
 * Odd squares sit one square lower, which gives the chequered pattern. 48 squares reach 672, and
 * the clipping cuts off the last 6.
 */
const finish = Array.from({ length: Math.ceil(width / SQUARE) }, (_, index) =>
  rounded(box(index * SQUARE, FINISH + (index % 2) * SQUARE, SQUARE, SQUARE), 2, '#FFFFFF', {
    opacity: 0.6,
  }),
);

export const sky: Picture = {
  width,
  height,
  svg: clipped(
    `M0 40Q0 0 40 0H${width - 40}Q${width} 0 ${width} 40V${height - 20}q0 20-20 20H20Q0 ${height} 0 ${height - 20}Z`,
    starrySky(width, height),
    ...lanes,
    ...finish,
    moonGround(width, 770),
  ),
};
