import { hamsterOutfits } from '../../../art/neighbour';
import { neighbourMotion } from '../../../art/neighbour-motion';

/** The first customer: the hamster, as the panda is the player. */
export const firstNpc = neighbourMotion('npc9', hamsterOutfits.length);
