import { colors, roles } from '../../../../art/palette';
import type { Picture } from '../../../../art/picture';
import { disc, line } from '../../../../art/svg';

/** An arrow that points to the right. Views turn it to other directions. */
export const arrow: Picture = {
  width: 48,
  height: 48,
  svg:
    disc(24, 24, 24, colors.white) +
    disc(24, 24, 20, roles.rose.base) +
    line('M21 14L31 24 21 34', colors.white, 6),
};
