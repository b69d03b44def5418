/*
 * Draws one hero per pass, keyed by the pass name that skins look up.
 */
import { largeIcon } from '../../../../art/offer-scene';
import { passSkins } from '../../../../art/pass-skins';

export const passMainPictures = Object.fromEntries(
  Object.entries(passSkins).map(([name, [, , hero]]) => [name, largeIcon(hero, 190)]),
);
