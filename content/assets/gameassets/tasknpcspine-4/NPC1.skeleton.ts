import { hamsterOutfits } from '../../../art/npc';
import { npcMotion } from '../../../art/npc-motion';

/** The first customer: the hamster, as the panda is the player. */
export const firstNpc = npcMotion('npc9', hamsterOutfits.length);
