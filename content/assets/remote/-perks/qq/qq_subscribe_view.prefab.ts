/*
 * Explains the perk for subscribing on QQ, from the first tap to the reward, in three steps.
 */
import { perkWindow } from '../../../../kit/perk';

export const qqSubscribeView = perkWindow('qq_subscribe_view', {
  key: 'qq_subscribe',
  role: 'grape',
  npcs: ['npc5'],
  prop: 'bell',
  steps: {
    qq_subscribe_tap: 'backhand-index-pointing-up',
    qq_subscribe_agree: 'open-mailbox-with-raised-flag',
    qq_subscribe_enjoy: 'party-popper',
  },
});
