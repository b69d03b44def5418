import { neighbourMotion } from '../../../art/neighbour-motion';

export const npc2 = neighbourMotion('npc2');
