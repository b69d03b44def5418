import { awningCloth } from './awning';
import { glaze, highlight, shadow, shadowOverhang, shine } from './light';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { type Box, box, inset, rounded } from './svg';

const height = 84;
const radius = 28;
/** How far the awning shows at each side of the title. */
const tail = 34;

export const ribbonWidths = [240, 320, 400] as const;

/**
 * A window's title on its awning. The awning's stripes can't be stretched, so there are three
 * widths.
 */
export function ribbon(role: RoleName, width: number): Picture {
  const back = box(-tail, height * 0.24, width + 2 * tail, height * 0.92);
  const stripes = Math.round((back.width / 56 - 1) / 2) * 2 + 1;
  return {
    width,
    height,
    overhang: [tail + 8, 2, tail + 8, 28],
    svg: awningCloth(back, { stripes, role }) + plate(box(0, 0, width, height), role),
  };
}

/**
 * A title for screens that already have an awning. Its white plate makes it stand out from the
 * awning.
 */
export function plateRibbon(role: RoleName): Picture {
  const area = box(0, 0, 120, height);
  const back = inset(area, -9, -9, -9, -14);
  const [left, top, right, bottom] = shadowOverhang('button');
  return {
    width: area.width,
    height,
    overhang: [left + 9, top + 9, right + 9, bottom + 14],
    slice: [50, 0, 50, 0],
    svg: [
      shadow(back, radius + 8, 'button'),
      rounded(back, radius + 8, colors.lip),
      rounded(inset(back, 0, 0, 0, 5), radius + 8, colors.white),
      plate(area, role),
    ].join(''),
  };
}

function plate(area: Box, role: RoleName): string {
  const face = inset(area, 0, 0, 0, 7);
  const gloss = { ...inset(face, 6, 5), height: face.height * 0.42 };
  return [
    rounded(inset(area, 0, 8, 0, 0), radius, roles[role].edge),
    rounded(face, radius, glaze(role)),
    rounded(gloss, 17, shine),
    highlight(area.x + 15, area.y + 9, 0.95),
  ].join('');
}
