import type { Picture } from '../../../../art/picture';
import { planets } from '../../../../art/space';
import { at } from '../../../../art/svg';

/** The ringed planet at the size of the event's card in the order strip. */
export const planet: Picture = {
  width: 132,
  height: 108,
  svg: at(66, 54, planets.nebula, 0, 0.6),
};
