import { levelBadge } from '../../../../art/round-button';
import { at } from '../../../../art/svg';

const small = levelBadge();
const scale = 3.3;

/** The level's badge of the status bar, large enough to be celebrated. */
export const badge = {
  width: small.width * scale,
  height: small.height * scale,
  overhang: small.overhang?.map((room) => room * scale) as [number, number, number, number],
  svg: at(0, 0, small.svg, 0, scale),
};
