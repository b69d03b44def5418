/*
 * Large pictures for the two celebration views of a pass.
 */
import { largeIcon } from '../../../../art/offer-scene';

export const celebrations = {
  medal: largeIcon('glowing-star', 380),
  crown: largeIcon('crown', 340),
};
