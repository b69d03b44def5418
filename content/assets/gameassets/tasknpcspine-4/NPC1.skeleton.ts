import { neighbourMotion } from '../../../art/neighbour-motion';

export const npc1 = neighbourMotion('npc1');
