import { colors } from '../../../../art/palette';
import type { Picture } from '../../../../art/picture';
import { blurred, box, disc, rounded } from '../../../../art/svg';

const width = 188;
const scallops = [0, 1, 2].map((index) => (width / 2) * index);

const row = (y: number, radius: number, color: string) =>
  scallops.map((x) => disc(x, y, radius, color)).join('');

/**
 * The scalloped lower edge of the curtain, with its white border. The picture repeats to both
 * sides.
 */
export const curtainHem: Picture = {
  width,
  height: 72,
  svg: [
    blurred(5, 0.3, row(18, 49, colors.ink)),
    row(10, 50, colors.lip),
    row(6, 50, colors.white),
    row(2, 42, '#D3C3E8'),
    rounded(box(0, 0, width, 8), 0, '#D3C3E8'),
  ].join(''),
};
