import { button, icon, letter, node, ribbon, window, withProps } from '../../../../kit';

export const mailDetailView = withProps(
  window(
    'mail_detail_view',
    { height: 820, view: { destroyWhenClose: true } },
    letter({ width: 572, height: 600, y: 42 }),
    icon('stamp', 'love-letter', 76, { x: -248, y: 316, angle: 12 }),
    icon('flower', 'tulip', 64, { x: 254, y: 306, angle: -12 }),
    ribbon('ribbon', { text: 'mail_detail_title', labelName: 'heading', width: 240, y: 406 }),
    node('reward', { y: -322 }, button('reward_btn', { text: 'inbox_take' })),
    node(
      'delete_next',
      { y: -322, active: false },
      button('delete_btn', { text: 'mail_delete', role: 'rose', x: -140 }),
      button('next_btn', { text: 'mail_next', role: 'sky', labelName: 'next_title', x: 140 }),
    ),
  ),
);
