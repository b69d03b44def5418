/*
 * Builds the picture for each entrance look: a string icon goes through iconPicture, with 96 for
 * center looks and 68 otherwise.
 */
import { entranceLooks } from '../../../../../art/entrance-looks';
import { iconPicture } from '../../../../../art/icon-picture';
import type { Pictures } from '../../../../../art/picture';

export const buttonIcons: Pictures = Object.fromEntries(
  Object.entries(entranceLooks).map(([look, [icon]]) => [
    look,
    typeof icon === 'string' ? iconPicture(icon, look.startsWith('center') ? 96 : 68) : icon,
  ]),
);
