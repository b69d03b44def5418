/*
 * Exports the result of the shared motion builder for 'npc4'.
 */
import { npcMotion } from '../../../art/npc-motion';

export const npc4 = npcMotion('npc4');
