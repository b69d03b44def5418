import { passSkins } from '../../../art/pass-skins';
import { entranceCard } from '../../../kit';

/**
 * Passes that get no card here, because their live events have cards of their own, which show a
 * second token.
 */
const own = ['balloon', 'butterfly'];

/** The card of each pass at the start of the order strip. */
export const passEntranceCards = Object.fromEntries(
  Object.entries(passSkins)
    .filter(([name]) => !own.includes(name))
    .map(([name, [role, token]]) => [
      `${name}.prefab`,
      entranceCard('pass_entrance', { role, token }),
    ]),
);
