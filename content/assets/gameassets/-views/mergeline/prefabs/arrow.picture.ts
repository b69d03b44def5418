import type { Picture } from '../../../../../art/picture';
import { line } from '../../../../../art/svg';

/** Arrow from one item of a chain to the next. */
export const arrow: Picture = {
  width: 24,
  height: 32,
  svg: line('M7 6l10 10-10 10', '#D9B48F', 7),
};
