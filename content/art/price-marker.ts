import { glazedPlate, shadow, shadowOverhang } from './light';
import { type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { box, line, shape } from './svg';

/** Hangs over an object that can be built. Its tip points at the object. */
export function priceMarker(role: RoleName): Picture {
  const area = box(0, 0, 132, 72);
  const [left, top, right, bottom] = shadowOverhang('button');
  const tip = 'M55 66L66 81 77 66Z';
  const { edge } = roles[role];
  return {
    width: area.width,
    height: area.height,
    overhang: [left, top, right, bottom + 6],
    svg: [
      shadow(area, 30, 'button'),
      shape(tip, edge) + line(tip, edge, 6),
      glazedPlate(area, 30, role, 8),
    ].join(''),
  };
}
