/*
 * Exports the result of the shared motion builder for 'npc6'.
 */
import { npcMotion } from '../../../art/npc-motion';

export const npc6 = npcMotion('npc6');
