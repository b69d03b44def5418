/*
 * Exports the result of the shared motion builder for 'npc3'.
 */
import { npcMotion } from '../../../art/npc-motion';

export const npc3 = npcMotion('npc3');
