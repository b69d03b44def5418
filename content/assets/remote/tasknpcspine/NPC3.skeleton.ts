import { neighbourMotion } from '../../../art/neighbour-motion';

export const npc3 = neighbourMotion('npc3');
