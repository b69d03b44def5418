import { passSkins } from '../../../art/pass-skins';
import { entranceCard } from '../../../kit';

/** The card of each pass before the orders of a strip. */
export const entrances = Object.fromEntries(
  Object.entries(passSkins).map(([name, [role, token]]) => [
    `${name}.prefab`,
    entranceCard('pass_entrance', { role, token }),
  ]),
);
