/*
 * Exports the result of the shared motion builder for 'npc8'.
 */
import { npcMotion } from '../../../art/npc-motion';

export const npc8 = npcMotion('npc8');
