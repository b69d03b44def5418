/*
 * Exports the result of the shared motion builder for 'npc2'.
 */
import { npcMotion } from '../../../art/npc-motion';

export const npc2 = npcMotion('npc2');
