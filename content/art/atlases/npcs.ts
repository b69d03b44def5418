import { hamsterOutfits, npcBody, npcHead, npcs } from '../npc';
import type { Pictures } from '../picture';

/**
 * The NPCs who place orders. Head and body are separate pictures, so that they can nod and breathe.
 */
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
