import { hamsterOutfits } from '../../../art/npc';
import { npcMotion } from '../../../art/npc-motion';

/** The first NPC is the hamster (`npc9`), because `npc1` is the panda, whom the player plays. */
export const hamsterMotion = npcMotion('npc9', hamsterOutfits.length);
