import { passSkins } from '../../../art/pass-skins';
import { entranceCard } from '../../../kit';

/** Their events bring cards with a second token. */
const own = ['balloon', 'butterfly'];

/** The card of each pass before the orders of a strip. */
export const entrances = Object.fromEntries(
  Object.entries(passSkins)
    .filter(([name]) => !own.includes(name))
    .map(([name, [role, token]]) => [
      `${name}.prefab`,
      entranceCard('pass_entrance', { role, token }),
    ]),
);
