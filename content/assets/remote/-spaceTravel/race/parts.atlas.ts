/*
 * Collects the small pictures of the race in one atlas. Planets keep their own names and saucers
 * are named after their role, such as saucer_grape; the race window builds the same names.
 */
import { brightRoles } from '../../../../art/palette';
import type { Picture } from '../../../../art/picture';
import { flame, flyingSaucer, planetPicture, planets } from '../../../../art/space';
import { box, rounded, vertical } from '../../../../art/svg';

/**
 * White, so that the race window can tint the trail with the colour of each ship.
 */
const fading = vertical([
  [0, '#FFFFFF', 0.55],
  [1, '#FFFFFF', 0.04],
]);

export const parts: Readonly<Record<string, Picture>> = {
  ...Object.fromEntries(Object.entries(planets).map(([name, svg]) => [name, planetPicture(svg)])),
  ...Object.fromEntries(brightRoles.map((role) => [`saucer_${role}`, flyingSaucer(role)])),
  flame,
  trail: { width: 26, height: 128, svg: rounded(box(0, 0, 26, 128), 0, fading) },
};
