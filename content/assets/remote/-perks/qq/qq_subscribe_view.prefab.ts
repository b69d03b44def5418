import { perkWindow } from '../../../../kit/perk';

export const qqSubscribeView = perkWindow('qq_subscribe_view', {
  key: 'qq_subscribe',
  role: 'grape',
  npcs: ['npc5'],
  prop: 'bell',
  steps: {
    tap: 'backhand-index-pointing-up',
    agree: 'open-mailbox-with-raised-flag',
    enjoy: 'party-popper',
  },
});
