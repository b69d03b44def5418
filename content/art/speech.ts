import { porcelain, shadow, shadowOverhang } from './light';
import { colors } from './palette';
import type { Picture } from './picture';
import { box, inset, line, rounded, shape } from './svg';

export function speechBubble(): Picture {
  const area = box(0, 0, 112, 112);
  return {
    width: area.width,
    height: area.height,
    overhang: shadowOverhang('button'),
    slice: [46, 46, 46, 52],
    svg: [
      shadow(area, 40, 'button'),
      rounded(inset(area, 0, 8, 0, 0), 40, colors.lip),
      rounded(inset(area, 0, 0, 0, 6), 40, porcelain),
    ].join(''),
  };
}

/**
 * The pointer of a speech bubble, from its lower edge down to the speaker. It covers the bubble's
 * darker rim at that place.
 */
export function speechBubblePointer(): Picture {
  const tip = 'M6 4H38L14 26Z';
  const below = { transform: 'translate(0 6)' };
  return {
    width: 44,
    height: 32,
    overhang: [0, 4, 0, 6],
    svg: [
      shape(tip, colors.lip, below) + line(tip, colors.lip, 8, below),
      shape(tip, colors.porcelain) + line(tip, colors.porcelain, 8),
    ].join(''),
  };
}
