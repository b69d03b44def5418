import type { Picture } from '../../../../../art/picture';
import { fir, snowfield } from '../../../../../art/rooms/snow';
import { at, box, rounded } from '../../../../../art/svg';

const width = 900;
const height = 1760;
/** The part of the winter cup's snowfield that this picture shows. */
const view = box(-75, 260, width, height);

/** Mountains at dusk, for the board of the winter cup and for players who have won it. */
export const winterBackdrop: Picture = {
  width,
  height,
  svg: [
    at(-view.x, -view.y, snowfield(view)),
    at(140, 700, fir.svg, 0, 0.6),
    at(770, 690, fir.svg, 0, 0.55),
    rounded(box(0, 0, width, height), 0, '#FBF6FF', { opacity: 0.28 }),
  ].join(''),
};
