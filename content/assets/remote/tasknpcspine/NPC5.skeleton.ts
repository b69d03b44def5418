/*
 * Exports the result of the shared motion builder for 'npc5'.
 */
import { npcMotion } from '../../../art/npc-motion';

export const npc5 = npcMotion('npc5');
