import { levelBadge } from '../../../../art/round-button';
import { at } from '../../../../art/svg';

const small = levelBadge();
const scale = 3.3;

/**
 * The status bar's badge for the player level, enlarged for the window that celebrates a new level.
 */
export const badge = {
  width: small.width * scale,
  height: small.height * scale,
  overhang: small.overhang?.map((room) => room * scale) as [number, number, number, number],
  svg: at(0, 0, small.svg, 0, scale),
};
