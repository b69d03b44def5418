/*
 * Builds the main gift pack pictures as an object keyed by icon name.
 */
import { largeIcon } from '../../../../art/offer-scene';

export const giftPackMainPictures = Object.fromEntries(
  ['wrapped-gift', 'high-voltage', 'basket'].map((name) => [name, largeIcon(name, 216)]),
);
