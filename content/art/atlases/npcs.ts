import { hamsterOutfits, npcBody, npcHead, npcs } from '../npc';
import type { Pictures } from '../picture';

/** Who gives the orders; head and body apart, so that they can nod and breathe. */
export const npcPictures: Pictures = Object.fromEntries([
  ...Object.entries(npcs).flatMap(([id, who]) => [
    [`${id}/head`, npcHead(who)],
    [`${id}/body`, npcBody(who)],
  ]),
  ...hamsterOutfits.map((outfit, index) => [
    `npc9/body-${index + 1}`,
    npcBody({ head: npcs.npc9.head, ...outfit }),
  ]),
]);
