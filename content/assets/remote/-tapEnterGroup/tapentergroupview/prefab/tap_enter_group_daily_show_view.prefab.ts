/*
 * Invites the player to join the group, with two NPCs as hosts and a button for the link. The
 * window has no title of its own: the ribbon at y = 231 sits across its top edge.
 */
import { button, greetingBanner, titleRibbon, window } from '../../../../../kit';

export const joinPlayerGroupView = window(
  'tap_enter_group_daily_show_view',
  { width: 690, height: 470, view: { destroyWhenClose: true } },
  greetingBanner({
    role: 'jade',
    npcs: ['npc5', 'npc8'],
    prop: 'teacup-without-handle',
    text: 'group_host',
    width: 622,
    y: 62,
  }),
  titleRibbon('ribbon', { text: 'title_taptap1', labelName: 'title_label', role: 'jade', y: 231 }),
  button('link_btn', { text: 'group_go', y: -136 }),
);
