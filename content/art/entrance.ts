import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { roundButton } from './round-button';
import { box, inset, rounded } from './svg';

export function entranceButton(role: RoleName): Picture {
  return roundButton(role, 96);
}

/** Plate on the lower edge of an entrance button. It shows the time left, or the name. */
export function entrancePlate(role: RoleName): Picture {
  const area = box(0, 0, 56, 32);
  return {
    width: area.width,
    height: area.height,
    slice: [22, 0, 22, 0],
    svg: [
      rounded(area, 16, colors.white),
      rounded(inset(area, 3), 13, roles[role].edge),
      rounded({ ...inset(area, 8, 5), height: 9 }, 4.5, colors.white, { opacity: 0.16 }),
    ].join(''),
  };
}
