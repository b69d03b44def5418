/*
 * Explains how to get the sidebar reward: open, find the sidebar, and come back.
 */
import { perkWindow } from '../../../../kit/perk';

export const sidebarRewardView = perkWindow('sidebar_reward_view', {
  key: 'sidebar',
  role: 'sky',
  npcs: ['npc7'],
  prop: 'door',
  steps: {
    sidebar_open: 'mobile-phone',
    sidebar_find: 'magnifying-glass-tilted-left',
    sidebar_back: 'house-with-garden',
  },
});
