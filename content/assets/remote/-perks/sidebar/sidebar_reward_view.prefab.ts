import { perkWindow } from '../../../../kit/perk';

export const sidebarRewardView = perkWindow('sidebar_reward_view', {
  key: 'sidebar',
  role: 'sky',
  npcs: ['npc7'],
  prop: 'door',
  steps: { open: 'mobile-phone', find: 'magnifying-glass-tilted-left', back: 'house-with-garden' },
});
