import { perkWindow } from '../../../../kit/perk';

export const qqSignsView = perkWindow('qq_signs_view', {
  key: 'qq_signs',
  role: 'rose',
  npcs: ['npc4'],
  prop: 'bookmark',
  steps: { tap: 'backhand-index-pointing-up', agree: 'bookmark-tabs', enjoy: 'rainbow' },
});
