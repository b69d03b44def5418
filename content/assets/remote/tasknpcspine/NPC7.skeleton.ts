/*
 * Exports the result of the shared motion builder for 'npc7'.
 */
import { npcMotion } from '../../../art/npc-motion';

export const npc7 = npcMotion('npc7');
