import { cobbles } from './lane';
import type { Picture } from './picture';
import { box, rounded, vertical } from './svg';

const width = 1100;
const height = 1760;

/**
 * Background of the map: the lane's cobblestones from above, in evening light. The shops scroll
 * over it.
 */
export function mapBackdrop(): Picture {
  const light = vertical([
    [0, '#FFE9CB', 0.85],
    [0.3, '#FFEFD9', 0.3],
    [1, '#E9C4D0', 0.35],
  ]);
  return {
    width,
    height,
    svg: cobbles(width, -460, height) + rounded(box(0, 0, width, height), 0, light),
  };
}
