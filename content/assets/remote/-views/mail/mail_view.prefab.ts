/*
 * Lays out the mailbox window: a banner, a list of mails in a sunken well, and a take-all button
 * below. The `empty` node lies over the list's place and starts inactive, so code has to show it
 * when there are no mails.
 */
import {
  button,
  greetingBanner,
  icon,
  label,
  list,
  node,
  sunkenPanel,
  window,
  withRewardPrefab,
} from '../../../../kit';

export const mailView = withRewardPrefab(
  window(
    'mail_view',
    {
      title: 'mail_title',
      titleWidth: 240,
      width: 690,
      height: 960,
      view: { destroyWhenClose: true },
    },
    greetingBanner({
      role: 'sky',
      npcs: ['npc3'],
      prop: 'open-mailbox-with-raised-flag',
      key: 'mail_postman',
      width: 622,
      y: 310,
    }),
    sunkenPanel('well', { width: 634, height: 496, y: -72 }),
    list('list', 'remote/-views/mail/mail_row', { width: 622, height: 468, y: -72 }),
    node(
      'empty',
      { y: -60, active: false },
      icon('picture', 'open-mailbox-with-lowered-flag', 128, { y: 36 }),
      label('words', { text: 'mail_empty', size: 31, look: 'soft', y: -66 }),
    ),
    button('take_all_btn', { text: 'mail_take_all', y: -388 }),
  ),
);
