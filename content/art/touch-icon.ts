import { awningCloth } from './awning';
import { npcs } from './npc';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import { box, icon, rounded, vertical } from './svg';

const sky = vertical([
  [0, roles.sky.light],
  [1, colors.cloth],
]);

/**
 * The game's icon among the apps of a phone: the panda below its awning. Its corners are square,
 * because the phone rounds them.
 */
export const touchIcon: Picture = {
  width: 180,
  height: 180,
  svg: [
    rounded(box(0, 0, 180, 180), 0, sky),
    icon(npcs.npc1.head, 90, 110, 122),
    awningCloth(box(-10, -6, 200, 58), { stripes: 7, role: 'jade', taper: 0 }),
  ].join(''),
};
