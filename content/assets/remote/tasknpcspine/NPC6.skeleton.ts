import { neighbourMotion } from '../../../art/neighbour-motion';

export const npc6 = neighbourMotion('npc6');
