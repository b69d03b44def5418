/*
 * Builds the two layers of a progress bar as SVG: an empty track and a filling in a role's
 * colours. Both share one area and one slice, so they keep the same shape when stretched alike.
 */
import { glaze } from './light';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { box, inset, rounded } from './svg';

const area = box(0, 0, 64, 30);
/**
 * The ends of 24 contain the corners of radius 15 and leave 64 - 48 = 16 to stretch.
 */
const slice = [24, 0, 24, 0] as const;

/** The empty part of a progress bar. Its white frame lies outside its width and height. */
export function barTrack(): Picture {
  return {
    width: area.width,
    height: area.height,
    overhang: [4, 4, 4, 5],
    slice,
    svg: [
      rounded(inset(area, -4, -4, -4, -5), 19, colors.lip),
      rounded(inset(area, -4), 19, colors.white),
      rounded(area, 15, colors.trackEdge),
      rounded(inset(area, 0, 3, 0, 0), 15, colors.track),
    ].join(''),
  };
}

export function barFilling(role: RoleName): Picture {
  return {
    width: area.width,
    height: area.height,
    slice,
    svg: [
      rounded(inset(area, 0, 3, 0, 0), 15, roles[role].edge),
      rounded(inset(area, 0, 0, 0, 3), 15, glaze(role)),
      rounded({ ...inset(area, 6, 4), height: 9 }, 4.5, colors.white, { opacity: 0.5 }),
    ].join(''),
  };
}
