import { neighbourMotion } from '../../../art/neighbour-motion';

export const npc4 = neighbourMotion('npc4');
