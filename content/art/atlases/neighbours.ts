import { body, hamsterOutfits, head, neighbours } from '../neighbour';
import type { Pictures } from '../picture';

/** Who gives the orders; head and body apart, so that they can nod and breathe. */
export const neighbourPictures: Pictures = Object.fromEntries([
  ...Object.entries(neighbours).flatMap(([id, who]) => [
    [`${id}/head`, head(who)],
    [`${id}/body`, body(who)],
  ]),
  ...hamsterOutfits.map((outfit, index) => [
    `npc9/body-${index + 1}`,
    body({ head: neighbours.npc9.head, ...outfit }),
  ]),
]);
