import { neighbourMotion } from '../../../art/neighbour-motion';

export const npc8 = neighbourMotion('npc8');
