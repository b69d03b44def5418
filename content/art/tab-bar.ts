import { glazedPlate, porcelain, shadow, shadowOverhang } from './light';
import { colors } from './palette';
import type { Picture } from './picture';
import { blurred, box, inset, rounded } from './svg';

/**
 * Background of the tab bar at the lower edge of the screen. Its bottom is straight and continues
 * below the screen.
 */
export function tabBar(): Picture {
  const area = box(0, 0, 96, 180);
  return {
    width: area.width,
    height: 128,
    overhang: [0, 20, 0, 0],
    slice: [44, 48, 44, 8],
    svg: [
      blurred(6, 0.25, rounded(inset(area, -8, -6, -8), 34, colors.ink)),
      rounded(area, 34, colors.lip),
      rounded(inset(area, 0, 4, 0, 0), 34, porcelain),
    ].join(''),
  };
}

/** Pad of the selected tab. It rises above the bar. */
export function chosenTab(): Picture {
  const area = box(0, 0, 128, 140);
  return {
    width: area.width,
    height: area.height,
    overhang: shadowOverhang('button'),
    svg: shadow(area, 36, 'button') + glazedPlate(area, 36, 'jade', 8),
  };
}

/** A tab inside a page, not in the tab bar. */
export function pageTab(chosen: boolean): Picture {
  const area = box(0, 0, 96, 78);
  return {
    width: area.width,
    height: area.height,
    slice: [38, 0, 38, 0],
    svg: chosen
      ? glazedPlate(area, 28, 'jade', 7)
      : rounded(inset(area, 0, 6, 0, 0), 28, '#E2CBB2') +
        rounded(inset(area, 0, 0, 0, 4), 28, '#FFFBF3'),
  };
}
