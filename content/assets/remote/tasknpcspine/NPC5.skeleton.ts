import { neighbourMotion } from '../../../art/neighbour-motion';

export const npc5 = neighbourMotion('npc5');
