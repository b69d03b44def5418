import { body, head, neighbours } from '../neighbour';
import type { Pictures } from '../picture';

/** Who gives the orders; head and body apart, so that they can nod and breathe. */
export const neighbourPictures: Pictures = Object.fromEntries(
  Object.entries(neighbours).flatMap(([id, who]) => [
    [`${id}/head`, head(who)],
    [`${id}/body`, body(who)],
  ]),
);
