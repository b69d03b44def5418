import { glazedPlate, shadow, shadowOverhang } from './light';
import type { RoleName } from './palette';
import type { Picture } from './picture';
import { box } from './svg';

export const buttonHeights = [104, 88, 74, 62] as const;

/** The picture can be stretched sideways only: its ends keep their round corners. */
export function button(role: RoleName, height: number): Picture {
  const radius = Math.min(height / 2, 32);
  const end = radius + 8;
  const area = box(0, 0, 96, height);
  return {
    width: area.width,
    height,
    overhang: shadowOverhang('button'),
    slice: [end, 0, end, 0],
    svg: shadow(area, radius, 'button') + glazedPlate(area, radius, role, Math.round(height * 0.1)),
  };
}
