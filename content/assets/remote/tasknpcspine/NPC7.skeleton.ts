import { neighbourMotion } from '../../../art/neighbour-motion';

export const npc7 = neighbourMotion('npc7');
