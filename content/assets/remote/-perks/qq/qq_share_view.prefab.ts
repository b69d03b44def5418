/*
 * Explains the perk for sharing on QQ, with two characters and three illustrated steps.
 */
import { perkWindow } from '../../../../kit/perk';

export const qqShareView = perkWindow('qq_share_view', {
  key: 'qq_share',
  role: 'honey',
  npcs: ['npc6', 'npc1'],
  prop: 'megaphone',
  steps: {
    qq_share_tap: 'love-letter',
    qq_share_back: 'house-with-garden',
    qq_share_enjoy: 'tear-off-calendar',
  },
});
