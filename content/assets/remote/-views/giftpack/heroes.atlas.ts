import { largeIcon } from '../../../../art/offer-scene';

export const heroes = Object.fromEntries(
  ['wrapped-gift', 'high-voltage', 'basket'].map((name) => [name, largeIcon(name, 216)]),
);
