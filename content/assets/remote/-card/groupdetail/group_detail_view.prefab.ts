/*
 * Builds the window for one card group: a grid of nine cards, a panel at the bottom and arrows to
 * the neighbouring groups. The bottom has two versions, for rewards and for history. Reward icons
 * aren't part of the layout; their prefab is attached to the root, and `reward_container` is the
 * empty place for them.
 */
import {
  icon,
  label,
  node,
  plate,
  prefab,
  pressable,
  row,
  smallButton,
  sunkenPanel,
  textPill,
  window,
  withAssets,
} from '../../../../kit';
import { cardFace } from '../../../../kit/card';

/**
 * Fills the grid row by row from the upper left: index 0 is at (-214, 302), index 5 at (214, 0)
 * and index 8 at (214, -302). The energy plate comes after the face, so it lies on the card.
 */
const slot = (index: number) =>
  node(
    `slot_${index}`,
    pressable({
      x: ((index % 3) - 1) * 214,
      y: (1 - Math.floor(index / 3)) * 302,
      width: 202,
      height: 294,
    }),
    cardFace('face'),
    plate(
      'energy',
      'button/jade-62',
      { width: 128, height: 62, y: -36 },
      icon('bolt', 'high-voltage', 40, { x: -32, y: 4 }),
      label('energy_count', { size: 28, look: 'jade', x: 16, y: 4 }),
    ),
  );

/**
 * `reward_bg` and `bg_history` have the same size and place, so one hides the other if both are
 * shown. The right arrow is the left one's picture, flipped by its parent `mirror`; the button is
 * therefore a grandchild of the window's content.
 */
export const groupDetailView = withAssets(
  { reward_icon: prefab('remote/-card/groupdetail/reward_icon') },
  window(
    'group_detail_view',
    {
      titleKey: 'tab_card',
      role: 'grape',
      width: 690,
      height: 1120,
      view: { destroyWhenClose: true },
    },
    node('card_list', { y: 50 }, ...Array.from({ length: 9 }, (_, index) => slot(index))),
    sunkenPanel(
      'reward_bg',
      { width: 470, height: 112, y: -468 },
      label('reward_title', {
        text: 'album_group_reward',
        size: 27,
        look: 'soft',
        x: -156,
        width: 130,
      }),
      node('reward_container', { x: 70, y: -4, width: 300, height: 96 }),
      row(
        'complete_container',
        {},
        icon('medal', 'sports-medal', 72),
        label('complete', { text: 'album_done', size: 36 }),
      ),
    ),
    node(
      'prompt',
      { y: -410 },
      textPill('prompt_chef', { role: 'rose', text: 'album_chef_prompt', width: 360 }),
    ),
    sunkenPanel(
      'bg_history',
      { width: 470, height: 112, y: -468 },
      row(
        'history',
        {},
        icon('album', 'flower-playing-cards', 64),
        label('words', { text: 'album_group_history', size: 30, look: 'soft' }),
      ),
    ),
    smallButton('left_btn', 'back', { x: -282, y: -468 }),
    node('mirror', { x: 282, y: -468, scaleX: -1 }, smallButton('right_btn', 'back')),
  ),
);
