import { colors, roles } from './palette';
import type { Picture } from './picture';
import { box, rounded } from './svg';

/** The age rating's badge. Labels write the age on its green field and a word below that. */
export function ageRatingBadge(): Picture {
  const area = box(0, 0, 92, 104);
  return {
    width: area.width,
    height: area.height,
    svg: [
      rounded({ ...area, y: 4, height: 100 }, 16, colors.lip),
      rounded({ ...area, height: 100 }, 16, colors.white),
      rounded(box(6, 6, 80, 60), 11, roles.jade.edge),
      rounded(box(6, 6, 80, 56), 11, roles.jade.base),
    ].join(''),
  };
}
