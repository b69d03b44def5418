import { button, icon, letter, node, titleRibbon, window, withRewardPrefab } from '../../../../kit';

export const mailDetailView = withRewardPrefab(
  window(
    'mail_detail_view',
    { height: 872, view: { destroyWhenClose: true } },
    letter({ width: 572, height: 652, y: 42 }),
    icon('stamp', 'love-letter', 76, { x: -248, y: 342, angle: 12 }),
    icon('flower', 'tulip', 64, { x: 254, y: 332, angle: -12 }),
    titleRibbon('ribbon', { text: 'mail_detail_title', labelName: 'heading', width: 240, y: 432 }),
    node('reward', { y: -348 }, button('reward_btn', { text: 'inbox_take' })),
    node(
      'delete_next',
      { y: -348, active: false },
      // This button appears where the button for claiming the gift was, so it ignores taps that
      // were meant for that button.
      button('delete_btn', { text: 'mail_delete', role: 'rose', x: -140, deliberate: true }),
      button('next_btn', { text: 'mail_next', role: 'sky', labelName: 'next_title', x: 140 }),
    ),
  ),
);
