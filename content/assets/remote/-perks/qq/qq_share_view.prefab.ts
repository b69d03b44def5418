import { perkWindow } from '../../../../kit/perk';

export const qqShareView = perkWindow('qq_share_view', {
  key: 'qq_share',
  role: 'honey',
  npcs: ['npc6', 'npc1'],
  prop: 'megaphone',
  steps: { tap: 'love-letter', back: 'house-with-garden', enjoy: 'tear-off-calendar' },
});
