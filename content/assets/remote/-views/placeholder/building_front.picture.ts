import { glaze, porcelain } from '../../../../art/light';
import { colors, roles } from '../../../../art/palette';
import type { Picture } from '../../../../art/picture';
import { box, inset, rounded } from '../../../../art/svg';

const counter = box(150, 264, 268, 78);

/**
 * The counter of the unfinished stall, which is in front of the NPC. It goes in the same position
 * as the picture `building`.
 */
export const buildingFront: Picture = {
  width: 568,
  height: 380,
  svg: [
    rounded(inset(counter, 0, 8, 0, 0), 18, roles.jade.edge),
    rounded(inset(counter, 0, 0, 0, 8), 18, glaze('jade')),
    rounded(box(138, 252, 292, 30), 13, colors.lip),
    rounded(box(138, 252, 292, 23), 11, porcelain),
  ].join(''),
};
